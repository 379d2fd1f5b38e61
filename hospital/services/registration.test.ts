import { expect, test } from 'vitest'
import type { RegistrationReviewRecord } from '../../src/script/rows/registration'
import { createEnvelope, openHospital } from '../testing'

const hospital = await openHospital()
const reviewer = await hospital.signIn('13833333333')
const applicantPhone = '13712345678'

const loadApplications = (
  ShenHeDZ: '0' | '1',
  GuanJianZi = '',
  DangQianYe = 1
): Promise<RegistrationReviewRecord[]> =>
  reviewer.ask('API_GongYongYW.svc/GetYongHuSHList', { ShenHeDZ, GuanJianZi, DangQianYe })
const reviewApplication = (record: RegistrationReviewRecord, decision: object) =>
  reviewer.ask('API_GongYongYW.svc/SaveYongHuSH', {
    YongHuID: record.YongHuID,
    YongHuSHQXList: [],
    ...decision
  })

async function sendRequest(action: string, params: object) {
  const answer = await hospital.fetch(`${hospital.address}service/API_YongHuGL.svc/${action}`, {
    method: 'POST',
    body: JSON.stringify(createEnvelope(params, { OpenID: applicantPhone, HospitalID: '0020' }))
  })
  return (await answer.json()).ResultMsg
}

test('25 applications wait for a review, ten to a page', async () => {
  const pages = await Promise.all([1, 2, 3, 4].map(page => loadApplications('0', '', page)))
  expect(pages.map(rows => rows.length)).toEqual([10, 10, 5, 0])
  expect(pages[0][0].ZongRenShu).toBe(25)
})

test('an approved applicant signs in and has the roles that were given', async () => {
  const application = {
    ZhiGongGH: '7001',
    ZhiGongXM: '祝青禾',
    ShouJiHao: applicantPhone,
    MiMa: 'x',
    XuanZeYYID: '0020'
  }
  await sendRequest('GetYanZhengMa', {})
  expect(await sendRequest('YongHuZC', { ...application, YanZhengMa: '0' })).toBe('验证码错误或已失效')
  expect(
    await sendRequest('YongHuZC', { ...application, YanZhengMa: await hospital.smsCode(applicantPhone) })
  ).toBe('')
  await sendRequest('GetYanZhengMa', {})
  const secondApplication = { ...application, YanZhengMa: await hospital.smsCode(applicantPhone) }
  expect(await sendRequest('YongHuZC', secondApplication)).toBe('您已提交申请，请等待审核')

  const [record] = await loadApplications('0', '祝青禾')
  const YongHuSHQXList = record.YongHuSHQXList!.filter(({ JueSeMC }) => ['护士', '护士长'].includes(JueSeMC))
  await reviewApplication(record, { ShenHeZT: '1', YongHuSHQXList })
  expect(await loadApplications('1', '7001')).toMatchObject([
    { ShenHeJG: '1', ShenHeRen: '顾明哲', YongHuSHQXList }
  ])
  await expect(reviewApplication(record, { ShenHeZT: '2' })).rejects.toThrow('该申请已审核')

  const { profile, ask } = await hospital.signIn(applicantPhone)
  expect(profile).toMatchObject({ YongHuXM: '祝青禾', ZhiGongID: '7001', ZhiGongLB: '护士', ZhiWu: '护士长' })
  expect(await ask('API_BingRenYW.svc/GetYongHuKS')).not.toEqual([])
})

test('a refused applicant has a reason on record, and cannot sign in', async () => {
  const [record] = await loadApplications('0')
  await reviewApplication(record, { ShenHeZT: '2', JuJueYY: '工号有误' })
  expect((await loadApplications('1'))[0]).toMatchObject({
    YongHuID: record.YongHuID,
    ShenHeJG: '2',
    JuJueYY: '工号有误'
  })
  await expect(hospital.signIn(String(record.ShouJiHao))).rejects.toThrow('该手机号尚未注册')
})
