import { expect, test } from 'vitest'
import { openHospital } from './testing'

const log = 'service/API_YongHuGL.svc/SaveMoKuaiSY'

test('x', async () => {
  const hospital = await openHospital()
  const r = await hospital.fetch(hospital.address + log, { method: 'POST', headers: {'content-type': 'application/json;'}, body: '{}' })
  expect(await r.json()).toEqual({ ResultCode: 0, ResultMsg: '', RespContent: null })
  expect(await hospital.calls('SaveMoKuaiSY')).toEqual([{}])
})
