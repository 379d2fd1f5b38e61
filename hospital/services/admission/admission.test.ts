import { expect, test } from 'vitest'
import { addDays, dayText } from '../../dates'
import { openHospital } from '../../testing'

const hospital = await openHospital()
const community = await hospital.signIn('13855555555')
const doctor = await hospital.signIn('13811111111')
const inDays = (days: number) => dayText(addDays(new Date(), days))

const applications = async (ShenQingZT: string) =>
  community.ask<any[]>('API_RuYuanSQ.svc/GetRuYuanSQLB', { ShenQingZT, SheQuID: '0020' })

test('a referral is listed only among those that its community has received', async () => {
  const form = { XingMing: '转诊甲', YiYuanID: '0020', SheQuID: '9101', YuYueZYSJ: inDays(2), LeiXing: '2' }
  await doctor.ask('API_RuYuanSQ.svc/SaveRuYuanSQ', form)
  const found = (who: typeof doctor, LeiXing?: string) =>
    who.ask('API_RuYuanSQ.svc/GetRuYuanSHList', { ShenHeDZ: 1, GuanJianZi: '转诊甲', DangQianYe: 1, LeiXing })
  expect(await found(community, '2')).toMatchObject([{ ShenQingYY: '云溪市人民医院', ZongRenShu: 1 }])
  expect([await found(community), await found(doctor), await found(doctor, '2')]).toEqual([[], [], []])
})

test("an application counts in the day's statistics of its community", async () => {
  const counts = async () => {
    const [volume] = await doctor.ask('API_YiLianTGY.svc/GetZhuanZhenList', {
      KaiShiSJ: inDays(-1),
      JieShuSJ: inDays(1)
    })
    return volume.YuYueZYList.map(({ RenCi }: { RenCi: string }) => Number(RenCi))
  }
  const [own, ...others] = await counts()
  await community.ask('API_RuYuanSQ.svc/SaveRuYuanSQ', {
    YiYuanID: '0020',
    SheQuID: '9101',
    YuYueZYSJ: inDays(2)
  })
  expect(await counts()).toEqual([own + 1, ...others])
})

test.each([
  [0, ['SaveRuYuanSQ', 'SaveRuYuanSH']],
  [1, ['SaveRuYuanSH', 'SaveRuYuanSQ']]
])('the review of referred case %i ends in a confirmed application: %s', async (_, actions) => {
  const cases = () => community.ask<any[]>('API_BingRenYW.svc/GetXiaZhuanBLLB')
  const { ID, BingRenID, BingRenXM } = (await cases()).find(row => !row.ShiFouSH)
  const both = { RuYuanSQID: ID, ShenHeDZ: '2', HuanZheID: BingRenID, XingMing: BingRenXM }
  for (const action of actions)
    await community.ask(`API_RuYuanSQ.svc/${action}`, { ...both, YiYuanID: '0020', YuYueZYSJ: inDays(2) })
  expect((await cases()).find(row => row.ID === ID).ShiFouSH).toBe(1)
  expect((await applications('2'))[0]).toMatchObject({ XingMing: BingRenXM, ShenQingZT: '已确认' })
})

test('the samples show every state of an application and of an exam booking', async () => {
  const states = (rows: any[], field: string) => new Set(rows.map(row => row[field]))
  expect(states(await applications(''), 'ShenQingZT')).toEqual(
    new Set(['已预约', '已确认', '已拒绝', '已取消', '已入院', '已出院'])
  )
  for (const who of [community, doctor]) {
    const waiting = { ShenHeDZ: 1, GuanJianZi: '163', DangQianYe: 1, LeiXing: '2' }
    expect(await who.ask('API_RuYuanSQ.svc/GetRuYuanSHList', waiting)).not.toEqual([])
  }
  const exams = await community.ask('API_JianChaYW.svc/GetJianChaList', { ChaXunSJD: '2' })
  expect(states(exams, 'YUYUEQRLX')).toEqual(new Set(['已预约', '已报告', '已取消']))
})
