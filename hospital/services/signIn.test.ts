import { expect, test } from 'vitest'
import { encryptParams } from '../ciphers'
import { envelope, openHospital } from '../testing'

const hospital = await openHospital()
const doctor = '13811111111'
const encrypting = '13800007003'

async function post(action: string, body: object) {
  const answer = await hospital.fetch(`${hospital.address}service/API_YongHuGL.svc/${action}`, {
    method: 'POST',
    body: JSON.stringify(body)
  })
  return answer.ok ? answer.json() : `${answer.status} ${await answer.text()}`
}

test('a code can be used once, and only by the number that got it', async () => {
  await post('GetYanZhengMa', envelope({}, { OpenID: doctor }))
  const code = await hospital.smsCode(doctor)
  const signIn = (phone: string, code: string) =>
    post(
      'YongHuDL',
      envelope(
        { ShouJiHao: btoa(phone), YanZhengMa: btoa(code), SheBeiID: 'phone' },
        { OpenID: phone, HospitalID: '0020' }
      )
    )
  const refused = { ResultCode: -1, ResultMsg: '验证码错误或已失效', RespContent: null }
  expect(await signIn(doctor, '000000')).toEqual(refused)
  expect(await signIn('13833333333', code)).toEqual(refused)
  expect(await signIn(doctor, code)).toMatchObject({ RespContent: { YongHuXM: '林知远', ShouJiHao: doctor } })
  expect(await signIn(doctor, code)).toEqual(refused)
})

test('a request that was changed after it was signed is refused', async () => {
  const { profile } = await hospital.signIn(doctor)
  const sent = envelope({ BingRenID: '1' }, { ...profile, OpenID: doctor })
  expect(await post('ExistDengLuZT', sent)).toMatchObject({ ResultCode: 0 })

  const other = { BingRenID: '2' }
  const old = envelope({}, { ...profile, OpenID: doctor }, new Date(Date.now() - 86_400_000))
  for (const changed of [
    { ...sent, ReqsContent: other },
    { ...sent, ReqsContent: other, SignData: JSON.stringify(other) },
    { ...sent, ReqsContent: encryptParams({ BingRenID: '1' }, '7003') },
    { ...sent, Sign: btoa('no signature') },
    old
  ]) {
    expect(await post('ExistDengLuZT', changed)).toMatch(/^400 /)
  }
})

test('only the owner of a valid token gets an answer', async () => {
  const { profile, ask } = await hospital.signIn(doctor)
  const rejected = '401 Valify Token Error'
  const mine = { ...profile, OpenID: doctor }
  expect(await post('ExistDengLuZT', envelope({}))).toBe(rejected)
  expect(await post('ExistDengLuZT', envelope({}, { ...mine, OpenID: '13833333333' }))).toBe(rejected)
  expect(await post('ExistDengLuZT', envelope({}, { ...mine, HospitalID: '0009' }))).toBe(rejected)
  const elsewhere = envelope({ HospitalID: '0009' }, { ...mine, HospitalID: '0009' })
  expect(await post('ExistDengLuZT', elsewhere)).toMatchObject({ ResultCode: 0 })

  await ask('API_YongHuGL.svc/YongHuTC')
  expect(await post('ExistDengLuZT', envelope({}, mine))).toBe(rejected)
  expect(await post('SaveMoKuaiSY', envelope({}, mine))).toMatchObject({ ResultCode: 0 })
})

test('hospital 7003 receives and sends encrypted fields', async () => {
  await post('GetYanZhengMa', envelope({}, { OpenID: encrypting }))
  const plain = { ShouJiHao: encrypting, YanZhengMa: await hospital.smsCode(encrypting), SheBeiID: '' }
  const sent = envelope(plain, { OpenID: encrypting, HospitalID: '7003' })
  const { RespContent } = await post('YongHuDL', { ...sent, ReqsContent: encryptParams(plain, '7003') })
  expect(RespContent).toMatchObject(encryptParams({ ShouJiHao: encrypting }, '7003') as object)
  expect(RespContent.HospitalID).toBe('7003')
})

test('a doctor of two hospitals chooses between them', async () => {
  const { RespContent } = await post('GetYanZhengMa', envelope({}, { OpenID: '13800000009' }))
  expect(RespContent).toMatchObject({
    HospitalID: '0009',
    Hospitals: [{ YiYuanID: '0009' }, { YiYuanID: '0010' }]
  })
  const { ask } = await hospital.signIn('13800000009')
  const departments = (YuanQuMC: string) => ask('API_BingRenYW.svc/GetYongHuKS', { ZhiGongID: '', YuanQuMC })
  expect(await departments('1')).not.toEqual(await departments('2'))
  expect(await departments('2')).toMatchObject([{ YuanQuID: '2' }])
})
