import { expect, test } from 'vitest'
import { createEnvelope, openHospital, type TestHospital } from './testing'

const usageLogPath = 'service/API_YongHuGL.svc/SaveMoKuaiSY'

function sendRequest(hospital: TestHospital, path = usageLogPath, params: unknown = {}) {
  const body = JSON.stringify(createEnvelope(params))
  return hospital.fetch(hospital.address + path, { method: 'POST', body })
}

test('hospitals with different names share no state', async () => {
  const [firstHospital, otherHospital] = [await openHospital(), await openHospital()]
  await sendRequest(firstHospital, usageLogPath, { MoKuaiID: 7 })
  await firstHospital.setTime('2024-02-29T08:00:00')
  expect(await firstHospital.calls('SaveMoKuaiSY')).toEqual([{ MoKuaiID: 7 }])
  expect(await otherHospital.calls('SaveMoKuaiSY')).toEqual([])
  await firstHospital.restart()
  expect(await firstHospital.calls('SaveMoKuaiSY')).toEqual([])
})

test('a planned fault affects the next call only', async () => {
  const hospital = await openHospital()
  await hospital.fail('SaveMoKuaiSY', { refuse: '记录已锁定', code: -2 })
  expect(await (await sendRequest(hospital)).json()).toEqual({
    ResultCode: -2,
    ResultMsg: '记录已锁定',
    RespContent: null
  })
  expect(await (await sendRequest(hospital)).json()).toMatchObject({ ResultCode: 0 })

  await hospital.fail('SaveMoKuaiSY', { status: 401, body: 'Valify Token Error' })
  const rejectedResponse = await sendRequest(hospital)
  expect([rejectedResponse.status, await rejectedResponse.text()]).toEqual([401, 'Valify Token Error'])

  await hospital.fail('SaveMoKuaiSY', { broken: true })
  await expect((await sendRequest(hospital)).json()).rejects.toThrow(SyntaxError)

  await hospital.fail('SaveMoKuaiSY', { cut: true })
  await expect(sendRequest(hospital)).rejects.toThrow(TypeError)
})

test('held answers leave in the order of their release', async () => {
  const hospital = await openHospital()
  const arrivalOrder: string[] = []
  await hospital.hold('SaveMoKuaiSY')
  const firstArrival = sendRequest(hospital).then(() => arrivalOrder.push('first'))
  const secondArrival = sendRequest(hospital).then(() => arrivalOrder.push('second'))
  await hospital.release('SaveMoKuaiSY', 1)
  await secondArrival
  await hospital.release('SaveMoKuaiSY', 0)
  await firstArrival
  expect(arrivalOrder).toEqual(['second', 'first'])
})

test.each([
  'service/API_YongHuGL.svc/NoSuchAction',
  'service/Nowhere/X',
  'service/API_YongHuGL.svc/toString'
])('an unknown action is not found: %s', async path => {
  expect((await sendRequest(await openHospital(), path)).status).toBe(404)
})
