import { expect, test } from 'vitest'
import { encryptParams } from '../ciphers'
import { createEnvelope, openHospital } from '../testing'

const hospital = await openHospital()
const doctorPhone = '13811111111'
const encryptingUserPhone = '13800007003'

async function sendRequest(action: string, body: object) {
  const answer = await hospital.fetch(`${hospital.address}service/API_YongHuGL.svc/${action}`, {
    method: 'POST',
    body: JSON.stringify(body)
  })
  return answer.ok ? answer.json() : `${answer.status} ${await answer.text()}`
}

test('a code can be used once, and only by the number that got it', async () => {
  await sendRequest('GetYanZhengMa', createEnvelope({}, { OpenID: doctorPhone }))
  const code = await hospital.smsCode(doctorPhone)
  const signIn = (phone: string, code: string) =>
    sendRequest(
      'YongHuDL',
      createEnvelope(
        { ShouJiHao: btoa(phone), YanZhengMa: btoa(code), SheBeiID: 'phone' },
        { OpenID: phone, HospitalID: '0020' }
      )
    )
  const refusal = { ResultCode: -1, ResultMsg: '验证码错误或已失效', RespContent: null }
  expect(await signIn(doctorPhone, '000000')).toEqual(refusal)
  expect(await signIn('13833333333', code)).toEqual(refusal)
  expect(await signIn(doctorPhone, code)).toMatchObject({
    RespContent: { YongHuXM: '林知远', ShouJiHao: doctorPhone }
  })
  expect(await signIn(doctorPhone, code)).toEqual(refusal)
})

test('a request that was changed after it was signed, or signed a day ago, is refused', async () => {
  const { profile } = await hospital.signIn(doctorPhone)
  const signedRequest = createEnvelope({ BingRenID: '1' }, { ...profile, OpenID: doctorPhone })
  expect(await sendRequest('ExistDengLuZT', signedRequest)).toMatchObject({ ResultCode: 0 })

  const otherParams = { BingRenID: '2' }
  const outdatedRequest = createEnvelope(
    {},
    { ...profile, OpenID: doctorPhone },
    new Date(Date.now() - 86_400_000)
  )
  for (const invalidRequest of [
    { ...signedRequest, ReqsContent: otherParams },
    { ...signedRequest, ReqsContent: otherParams, SignData: JSON.stringify(otherParams) },
    { ...signedRequest, ReqsContent: encryptParams({ BingRenID: '1' }, '7003') },
    { ...signedRequest, Sign: btoa('no signature') },
    outdatedRequest
  ]) {
    expect(await sendRequest('ExistDengLuZT', invalidRequest)).toMatch(/^400 /)
  }
})

test('only the owner of a valid token gets an answer, unless the action needs no sign-in', async () => {
  const { profile, ask } = await hospital.signIn(doctorPhone)
  const rejection = '401 Valify Token Error'
  const ownCredentials = { ...profile, OpenID: doctorPhone }
  expect(await sendRequest('ExistDengLuZT', createEnvelope({}))).toBe(rejection)
  expect(
    await sendRequest('ExistDengLuZT', createEnvelope({}, { ...ownCredentials, OpenID: '13833333333' }))
  ).toBe(rejection)
  expect(
    await sendRequest('ExistDengLuZT', createEnvelope({}, { ...ownCredentials, HospitalID: '0009' }))
  ).toBe(rejection)
  const requestElsewhere = createEnvelope({ HospitalID: '0009' }, { ...ownCredentials, HospitalID: '0009' })
  expect(await sendRequest('ExistDengLuZT', requestElsewhere)).toMatchObject({ ResultCode: 0 })

  await ask('API_YongHuGL.svc/YongHuTC')
  expect(await sendRequest('ExistDengLuZT', createEnvelope({}, ownCredentials))).toBe(rejection)
  expect(await sendRequest('SaveMoKuaiSY', createEnvelope({}, ownCredentials))).toMatchObject({
    ResultCode: 0
  })
})

test('hospital 7003 receives and sends encrypted fields', async () => {
  await sendRequest('GetYanZhengMa', createEnvelope({}, { OpenID: encryptingUserPhone }))
  const plainParams = {
    ShouJiHao: encryptingUserPhone,
    YanZhengMa: await hospital.smsCode(encryptingUserPhone),
    SheBeiID: ''
  }
  const signedRequest = createEnvelope(plainParams, { OpenID: encryptingUserPhone, HospitalID: '7003' })
  const { RespContent } = await sendRequest('YongHuDL', {
    ...signedRequest,
    ReqsContent: encryptParams(plainParams, '7003')
  })
  expect(RespContent).toMatchObject(encryptParams({ ShouJiHao: encryptingUserPhone }, '7003') as object)
  expect(RespContent.HospitalID).toBe('7003')
})

test('a doctor of two hospitals is offered both, and each campus has its own departments', async () => {
  const { RespContent } = await sendRequest('GetYanZhengMa', createEnvelope({}, { OpenID: '13800000009' }))
  expect(RespContent).toMatchObject({
    HospitalID: '0009',
    Hospitals: [{ YiYuanID: '0009' }, { YiYuanID: '0010' }]
  })
  const { ask } = await hospital.signIn('13800000009')
  const loadDepartments = (YuanQuMC: string) =>
    ask('API_BingRenYW.svc/GetYongHuKS', { ZhiGongID: '', YuanQuMC })
  expect(await loadDepartments('1')).not.toEqual(await loadDepartments('2'))
  expect(await loadDepartments('2')).toMatchObject([{ YuanQuID: '2' }])
})
