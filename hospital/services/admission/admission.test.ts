import { expect, test } from 'vitest'
import { addDays, dayText } from '../../dates'
import { openHospital } from '../../testing'

const hospital = await openHospital()
const communityDoctor = await hospital.signIn('13855555555')
const doctor = await hospital.signIn('13811111111')
const inDays = (days: number) => dayText(addDays(new Date(), days))

const loadApplications = async (ShenQingZT: string) =>
  communityDoctor.ask<any[]>('API_RuYuanSQ.svc/GetRuYuanSQLB', { ShenQingZT, SheQuID: '0020' })

test('a referral is listed only among those that its community has received', async () => {
  const form = { XingMing: '转诊甲', YiYuanID: '0020', SheQuID: '9101', YuYueZYSJ: inDays(2), LeiXing: '2' }
  await doctor.ask('API_RuYuanSQ.svc/SaveRuYuanSQ', form)
  const loadReceivedApplications = (signedInUser: typeof doctor, LeiXing?: string) =>
    signedInUser.ask('API_RuYuanSQ.svc/GetRuYuanSHList', {
      ShenHeDZ: 1,
      GuanJianZi: '转诊甲',
      DangQianYe: 1,
      LeiXing
    })
  expect(await loadReceivedApplications(communityDoctor, '2')).toMatchObject([
    { ShenQingYY: '云溪市人民医院', ZongRenShu: 1 }
  ])
  expect([
    await loadReceivedApplications(communityDoctor),
    await loadReceivedApplications(doctor),
    await loadReceivedApplications(doctor, '2')
  ]).toEqual([[], [], []])
})

test('an application counts in the statistics of its community', async () => {
  const loadCounts = async () => {
    const [statistics] = await doctor.ask('API_YiLianTGY.svc/GetZhuanZhenList', {
      KaiShiSJ: inDays(-1),
      JieShuSJ: inDays(1)
    })
    return statistics.YuYueZYList.map(({ RenCi }: { RenCi: string }) => Number(RenCi))
  }
  const [ownCount, ...otherCounts] = await loadCounts()
  await communityDoctor.ask('API_RuYuanSQ.svc/SaveRuYuanSQ', {
    YiYuanID: '0020',
    SheQuID: '9101',
    YuYueZYSJ: inDays(2)
  })
  expect(await loadCounts()).toEqual([ownCount + 1, ...otherCounts])
})

test.each([
  [0, ['SaveRuYuanSQ', 'SaveRuYuanSH']],
  [1, ['SaveRuYuanSH', 'SaveRuYuanSQ']]
])('the review of referred case %i ends in a confirmed application: %s', async (_, actions) => {
  const loadCases = () => communityDoctor.ask<any[]>('API_BingRenYW.svc/GetXiaZhuanBLLB')
  const { ID, BingRenID, BingRenXM } = (await loadCases()).find(row => !row.ShiFouSH)
  const sharedParams = { RuYuanSQID: ID, ShenHeDZ: '2', HuanZheID: BingRenID, XingMing: BingRenXM }
  for (const action of actions)
    await communityDoctor.ask(`API_RuYuanSQ.svc/${action}`, {
      ...sharedParams,
      YiYuanID: '0020',
      YuYueZYSJ: inDays(2)
    })
  expect((await loadCases()).find(row => row.ID === ID).ShiFouSH).toBe(1)
  expect((await loadApplications('2'))[0]).toMatchObject({ XingMing: BingRenXM, ShenQingZT: '已确认' })
})

test('the samples show every state of an application and of an exam booking', async () => {
  const statesOf = (rows: any[], field: string) => new Set(rows.map(row => row[field]))
  expect(statesOf(await loadApplications(''), 'ShenQingZT')).toEqual(
    new Set(['已预约', '已确认', '已拒绝', '已取消', '已入院', '已出院'])
  )
  for (const signedInUser of [communityDoctor, doctor]) {
    const waitingParams = { ShenHeDZ: 1, GuanJianZi: '163', DangQianYe: 1, LeiXing: '2' }
    expect(await signedInUser.ask('API_RuYuanSQ.svc/GetRuYuanSHList', waitingParams)).not.toEqual([])
  }
  const exams = await communityDoctor.ask('API_JianChaYW.svc/GetJianChaList', { ChaXunSJD: '2' })
  expect(statesOf(exams, 'YUYUEQRLX')).toEqual(new Set(['已预约', '已报告', '已取消']))
})
