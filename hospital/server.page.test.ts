import { expect, test } from 'vitest'
import { createEnvelope, openHospital } from './testing'

const usageLogPath = 'service/API_YongHuGL.svc/SaveMoKuaiSY'

test('a page gets planned faults over the network', async () => {
  const hospital = await openHospital()
  const sendRequest = () =>
    fetch(hospital.address + usageLogPath, {
      method: 'POST',
      body: JSON.stringify(createEnvelope({ MoKuaiMC: '化验' }))
    })
  await hospital.fail('SaveMoKuaiSY', { cut: true })
  await expect(sendRequest()).rejects.toThrow(TypeError)
  expect((await sendRequest()).status).toBe(200)
  expect(await hospital.calls('SaveMoKuaiSY')).toEqual([{ MoKuaiMC: '化验' }, { MoKuaiMC: '化验' }])
})

test('a push reaches the phones on which its person is signed in', async () => {
  const hospital = await openHospital()
  const socket = new WebSocket(`${hospital.address.replace('http', 'ws')}live`)
  const receivedMessages: unknown[] = []
  socket.onmessage = ({ data }) => receivedMessages.push(JSON.parse(data))
  await new Promise(resolve => (socket.onopen = resolve))
  socket.send(JSON.stringify({ register: 'phone 1', tags: ['0020', '0009'] }))

  const push = { title: '危急值', text: '血钾 6.8' }
  const { profile, ask } = await hospital.signIn('13811111111')
  const doctorId = `0020_${profile.ZhiGongID}`
  expect([await hospital.push(doctorId, push), await hospital.push('0020', push)]).toEqual([0, 0])
  await ask('API_YongHuGL.svc/SaveJiGuangToken', { JiGuangToken: 'phone 1' })
  await expect.poll(() => hospital.push(doctorId, push)).toBe(1)
  await expect.poll(() => receivedMessages).toEqual([{ kind: 'registered' }, { kind: 'push', message: push }])
  expect([await hospital.push('0020', push), await hospital.push('0009', push)]).toEqual([1, 0])

  await ask('API_YongHuGL.svc/YongHuTC')
  expect(await hospital.push(doctorId, push)).toBe(0)
  socket.close()
})
