import { expect, test } from 'vitest'
import type { RegistrationReviewRecord } from '../../src/script/rows/registration'
import { envelope, openHospital } from '../testing'

const hospital = await openHospital()
const reviewer = await hospital.signIn('13833333333')
const phone = '13712345678'

const list = (ShenHeDZ: '0' | '1', GuanJianZi = '', DangQianYe = 1): Promise<RegistrationReviewRecord[]> =>
  reviewer.ask('API_GongYongYW.svc/GetYongHuSHList', { ShenHeDZ, GuanJianZi, DangQianYe })
const review = (record: RegistrationReviewRecord, change: object) =>
  reviewer.ask('API_GongYongYW.svc/SaveYongHuSH', {
    YongHuID: record.YongHuID,
    YongHuSHQXList: [],
    ...change
  })

async function post(action: string, params: object) {
  const answer = await hospital.fetch(`${hospital.address}service/API_YongHuGL.svc/${action}`, {
    method: 'POST',
    body: JSON.stringify(envelope(params, { OpenID: phone, HospitalID: '0020' }))
  })
  return (await answer.json()).ResultMsg
}

test('25 applications wait for a review, ten to a page', async () => {
  const pages = await Promise.all([1, 2, 3, 4].map(page => list('0', '', page)))
  expect(pages.map(rows => rows.length)).toEqual([10, 10, 5, 0])
  expect(pages[0][0].ZongRenShu).toBe(25)
})

test('an approved applicant signs in and has the roles that were given', async () => {
  const application = {
    ZhiGongGH: '7001',
    ZhiGongXM: '祝青禾',
    ShouJiHao: phone,
    MiMa: 'x',
    XuanZeYYID: '0020'
  }
  await post('GetYanZhengMa', {})
  expect(await post('YongHuZC', { ...application, YanZhengMa: '0' })).toBe('验证码错误或已失效')
  expect(await post('YongHuZC', { ...application, YanZhengMa: await hospital.smsCode(phone) })).toBe('')
  await post('GetYanZhengMa', {})
  const again = { ...application, YanZhengMa: await hospital.smsCode(phone) }
  expect(await post('YongHuZC', again)).toBe('您已提交申请，请等待审核')

  const [record] = await list('0', '祝青禾')
  const YongHuSHQXList = record.YongHuSHQXList!.filter(({ JueSeMC }) => ['护士', '护士长'].includes(JueSeMC))
  await review(record, { ShenHeZT: '1', YongHuSHQXList })
  expect(await list('1', '7001')).toMatchObject([{ ShenHeJG: '1', ShenHeRen: '顾明哲', YongHuSHQXList }])
  await expect(review(record, { ShenHeZT: '2' })).rejects.toThrow('该申请已审核')

  const { profile, ask } = await hospital.signIn(phone)
  expect(profile).toMatchObject({ YongHuXM: '祝青禾', ZhiGongID: '7001', ZhiGongLB: '护士', ZhiWu: '护士长' })
  expect(await ask('API_BingRenYW.svc/GetYongHuKS')).not.toEqual([])
})

test('a refused applicant has a reason on record, and cannot sign in', async () => {
  const [record] = await list('0')
  await review(record, { ShenHeZT: '2', JuJueYY: '工号有误' })
  expect((await list('1'))[0]).toMatchObject({
    YongHuID: record.YongHuID,
    ShenHeJG: '2',
    JuJueYY: '工号有误'
  })
  await expect(hospital.signIn(String(record.ShouJiHao))).rejects.toThrow('该手机号尚未注册')
})
