import { expect, test } from 'vitest'
import type { FreeNumber } from '../../../src/script/rows/booking'
import { openHospital } from '../../testing'

const hospital = await openHospital()
const doctor = await hospital.signIn('13855555555')
const ask = (action: string, params: object) => doctor.ask(`API_MenZhenZZ.svc/${action}`, params)

test('a booked number is taken until it is returned to its hospital', async () => {
  const clinic = { JIGOUDM: '0009', KESHIDM: '10010101', YISHENGDM: '', RIQI: '2099-01-05' }
  const free = async () => ((await ask('GetGuaHaoHYXX', clinic)) as FreeNumber[]).map(one => one.GUAHAOXH)
  const before = await free()
  const wish = { ...clinic, GUAHAOXH: before[0], XINGMING: '王一', ZHENGJIANHM: '1' }

  const [{ QUHAOMM }] = await ask('SaveGuaHaoYY', wish)
  expect(await free()).toEqual(before.slice(1))
  await expect(ask('SaveGuaHaoYY', { ...wish, ZHENGJIANHM: '2' })).rejects.toThrow('已被预约')

  await expect(ask('SaveGuaHaoYYTH', { ...wish, QUHAOMM, JIGOUDM: '0020' })).rejects.toThrow('未找到')
  await ask('SaveGuaHaoYYTH', { ...wish, QUHAOMM })
  expect(await free()).toEqual(before)
  await expect(ask('SaveGuaHaoYYTH', { ...wish, QUHAOMM })).rejects.toThrow('未找到')
})
