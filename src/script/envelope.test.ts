import { createDecipheriv } from 'node:crypto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { storage } from '@/shell/storage'
import { sampleSignKey, sampleSignVector } from '../../config/sample'
import { createRequestBody } from './envelope'
import { decrypt, encrypt } from './sm4'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2024, 1, 29, 13, 5, 9), toFake: ['Date'] })
  storage.keys().forEach(storage.remove)
  storage.set('CS_HospitalID', '0009')
})
afterEach(() => vi.useRealTimers())

const sentEnvelope = async (params?: unknown) => JSON.parse(await createRequestBody(params))

const decryptSign = (sign: string) => {
  const decipher = createDecipheriv('aes-128-cbc', sampleSignKey, sampleSignVector)
  return decipher.update(sign, 'base64', 'utf8') + decipher.final('utf8')
}

test('the local time and the parameters are signed; the fields have the order of the service', async () => {
  storage.set('OpenID', '13811111111')
  storage.set('CS_LoginType', 1)
  const { Sign, ...rest } = await sentEnvelope({ b: '王芳', a: [1, null], unset: undefined })
  expect(decryptSign(Sign)).toBe('20240229130509{"b":"王芳","a":[1,null]}')
  expect(JSON.stringify(rest)).toBe(
    '{"HospitalID":"0009","Token":"","OpenID":"13811111111","LoginType":1,' +
      '"ReqsContent":{"b":"王芳","a":[1,null]},"SignData":"{\\"b\\":\\"王芳\\",\\"a\\":[1,null]}"}'
  )
})

test.each([
  [undefined, '{}'],
  [null, '{}'],
  ['10086', '"10086"'],
  [2, '2'],
  [[{ ID: 1 }], '[{"ID":1}]']
])('parameters %j are sent as %s', async (params, SignData) => {
  const envelope = await sentEnvelope(params)
  expect(envelope).toMatchObject({ SignData, ReqsContent: JSON.parse(SignData) })
})

test.each([
  ['', '0009'],
  ['7003', '7003'],
  [9101, '9101']
])('parameters with the HospitalID "%s" are sent to hospital %s', async (HospitalID, expectedHospitalId) => {
  expect(await sentEnvelope({ HospitalID })).toMatchObject({
    HospitalID: expectedHospitalId,
    ReqsContent: { HospitalID }
  })
})

test('hospital 7003 gets flagged values encrypted, and nothing else', async () => {
  storage.set('CS_HospitalID', '7003')
  const params = { XingMing: '王芳', empty: '', zero: 0, text: '0', isJM: true }
  const { ReqsContent, SignData } = await sentEnvelope(params)
  expect(ReqsContent).toEqual({ XingMing: encrypt('王芳'), empty: '', zero: 0, text: encrypt('0') })
  expect(decrypt(ReqsContent.XingMing)).toBe('王芳')
  expect(SignData).toBe('{"XingMing":"王芳","empty":"","zero":0,"text":"0"}')
  expect(params.isJM).toBe(true)
})

test('other hospitals get flagged values plain, without the flag', async () => {
  expect(await sentEnvelope({ ID: '5', isJM: true })).toMatchObject({
    ReqsContent: { ID: '5' },
    SignData: '{"ID":"5"}'
  })
})

test('later changes to the parameters do not change the request', async () => {
  const params = { DangQianYe: 1 }
  const text = sentEnvelope(params)
  params.DangQianYe = 2
  expect((await text).ReqsContent).toEqual({ DangQianYe: 1 })
})
