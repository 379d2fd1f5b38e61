import { expect, test } from 'vitest'
import { envelope, openHospital } from './testing'

const useLog = 'service/API_YongHuGL.svc/SaveMoKuaiSY'

test('a page meets ordered faults over the network', async () => {
  const hospital = await openHospital()
  const ask = () =>
    fetch(hospital.address + useLog, { method: 'POST', body: JSON.stringify(envelope({ MoKuaiMC: '化验' })) })
  await hospital.fail('SaveMoKuaiSY', { cut: true })
  await expect(ask()).rejects.toThrow(TypeError)
  expect((await ask()).status).toBe(200)
  expect(await hospital.calls('SaveMoKuaiSY')).toEqual([{ MoKuaiMC: '化验' }, { MoKuaiMC: '化验' }])
})

test('a push reaches the pages that listen for its receiver', async () => {
  const hospital = await openHospital()
  const socket = new WebSocket(`${hospital.address.replace('http', 'ws')}live`)
  const message = new Promise(resolve => (socket.onmessage = ({ data }) => resolve(JSON.parse(data))))
  await new Promise(resolve => (socket.onopen = resolve))
  socket.send(JSON.stringify({ listen: ['push', '13800000001'] }))
  const push = { title: '危急值', text: '血钾 6.8' }
  await expect.poll(() => hospital.push('13800000001', push)).toBe(1)
  expect(await hospital.push('13800000002', push)).toBe(0)
  expect(await message).toEqual({ kind: 'push', to: '13800000001', message: push })
  socket.close()
})
