import { expect, test } from 'vitest'
import type { FreeSlot } from '../../../src/script/rows/booking'
import { openHospital } from '../../testing'

const hospital = await openHospital()
const doctor = await hospital.signIn('13855555555')
const ask = (action: string, params: object) => doctor.ask(`API_MenZhenZZ.svc/${action}`, params)

test('a booked number is taken until it is returned to its hospital', async () => {
  const clinicParams = { JIGOUDM: '0009', KESHIDM: '10010101', YISHENGDM: '', RIQI: '2099-01-05' }
  const loadFreeNumbers = async () =>
    ((await ask('GetGuaHaoHYXX', clinicParams)) as FreeSlot[]).map(one => one.GUAHAOXH)
  const numbersBefore = await loadFreeNumbers()
  const bookingParams = { ...clinicParams, GUAHAOXH: numbersBefore[0], XINGMING: '王一', ZHENGJIANHM: '1' }

  const [{ QUHAOMM }] = await ask('SaveGuaHaoYY', bookingParams)
  expect(await loadFreeNumbers()).toEqual(numbersBefore.slice(1))
  await expect(ask('SaveGuaHaoYY', { ...bookingParams, ZHENGJIANHM: '2' })).rejects.toThrow('已被预约')

  await expect(ask('SaveGuaHaoYYTH', { ...bookingParams, QUHAOMM, JIGOUDM: '0020' })).rejects.toThrow(
    '未找到'
  )
  await ask('SaveGuaHaoYYTH', { ...bookingParams, QUHAOMM })
  expect(await loadFreeNumbers()).toEqual(numbersBefore)
  await expect(ask('SaveGuaHaoYYTH', { ...bookingParams, QUHAOMM })).rejects.toThrow('未找到')
})
