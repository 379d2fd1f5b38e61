import { createHash } from 'node:crypto'
import { expect, test, vi } from 'vitest'
import { dialogs } from '@/shell/dialogs'
import { getRYUserMess } from './chatServer'
import { canViewCase } from './extra'
import { initRTC, type VideoModule } from './videoCall'

test.each([
  ['2026-03-05', false, 1],
  ['2026-03-04', false, 0],
  ['2026-03-04', true, 1],
  [undefined, false, 0]
])('on 5 March a case shared until %s (own: %s) has canView %i', (youXiaoRQ, isMe, view) => {
  expect(canViewCase({ youXiaoRQ }, isMe, '2026-03-05')).toBe(view)
})

test('the chat server is asked with a signature, and not at all without a secret', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response('{}'))
  expect((await getRYUserMess('0020_1003')).ok).toBe(false)
  await getRYUserMess('0020_1003', { address: 'http://chat.test', key: 'key', secret: 'secret' })
  expect(fetch).toHaveBeenCalledOnce()
  const headers = fetch.mock.calls[0][1]!.headers as Record<string, string>
  const signedText = `secret${headers['RC-Nonce']}${headers['RC-Timestamp']}`
  expect(headers['RC-Signature']).toBe(createHash('sha1').update(signedText).digest('hex'))
})

test('an incoming video call is shown, accepted and muted; an error is shown', () => {
  const listeners = new Map<string, (status: string) => void>()
  const module = {
    listen: listeners.set.bind(listeners),
    setApp: vi.fn(),
    acceptCall: vi.fn(),
    mute: vi.fn()
  }
  const rtc = initRTC(module as unknown as VideoModule, { appId: '70001', appKey: 'key' })

  listeners.get('call')!('OK:INCOMING')
  rtc.callRTC('', '', 'Accept')
  expect(rtc.panel).toMatchObject({ isShown: true, isCalling: true, label: '接听' })
  expect(module.acceptCall).toHaveBeenCalledWith('2')
  expect(['false', 'true', '?'].map(rtc.muteRTC)).toEqual(['true', 'false', '?'])
  expect(module.mute.mock.calls).toEqual([[true], [false]])

  listeners.get('call')!('OK:NORMAL')
  listeners.get('login')!('ERROR:401')
  expect([rtc.panel.isShown, dialogs.map(({ text }) => text)]).toEqual([false, ['ERROR:401']])
})
