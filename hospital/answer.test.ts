import { expect, test } from 'vitest'
import { envelope, openHospital, type TestHospital } from './testing'

const useLog = 'service/API_YongHuGL.svc/SaveMoKuaiSY'

function ask(hospital: TestHospital, path = useLog, params: unknown = {}) {
  const body = JSON.stringify(envelope(params))
  return hospital.fetch(hospital.address + path, { method: 'POST', body })
}

test('hospitals with different names share no state', async () => {
  const [one, other] = [await openHospital(), await openHospital()]
  await ask(one, useLog, { MoKuaiID: 7 })
  await one.setTime('2024-02-29T08:00:00')
  expect(await one.calls('SaveMoKuaiSY')).toEqual([{ MoKuaiID: 7 }])
  expect(await other.calls('SaveMoKuaiSY')).toEqual([])
  await one.restart()
  expect(await one.calls('SaveMoKuaiSY')).toEqual([])
})

test('a planned fault affects the next call only', async () => {
  const hospital = await openHospital()
  await hospital.fail('SaveMoKuaiSY', { refuse: '记录已锁定', code: -2 })
  expect(await (await ask(hospital)).json()).toEqual({
    ResultCode: -2,
    ResultMsg: '记录已锁定',
    RespContent: null
  })
  expect(await (await ask(hospital)).json()).toMatchObject({ ResultCode: 0 })

  await hospital.fail('SaveMoKuaiSY', { status: 401, body: 'Valify Token Error' })
  const rejected = await ask(hospital)
  expect([rejected.status, await rejected.text()]).toEqual([401, 'Valify Token Error'])

  await hospital.fail('SaveMoKuaiSY', { broken: true })
  await expect((await ask(hospital)).json()).rejects.toThrow(SyntaxError)

  await hospital.fail('SaveMoKuaiSY', { cut: true })
  await expect(ask(hospital)).rejects.toThrow(TypeError)
})

test('held answers leave in the order of their release', async () => {
  const hospital = await openHospital()
  const arrived: string[] = []
  await hospital.hold('SaveMoKuaiSY')
  const first = ask(hospital).then(() => arrived.push('first'))
  const second = ask(hospital).then(() => arrived.push('second'))
  await hospital.release('SaveMoKuaiSY', 1)
  await second
  await hospital.release('SaveMoKuaiSY', 0)
  await first
  expect(arrived).toEqual(['second', 'first'])
})

test.each([
  'service/API_YongHuGL.svc/NoSuchAction',
  'service/Nowhere/X',
  'service/API_YongHuGL.svc/toString'
])('an unknown action is not found: %s', async path => {
  expect((await ask(await openHospital(), path)).status).toBe(404)
})
