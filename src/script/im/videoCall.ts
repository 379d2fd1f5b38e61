import { reactive } from 'vue'
import { alert } from '@/shell/dialogs'
import { log } from '@/shell/system'
import { screen } from '@/shell/windows'

type StatusKind = 'global' | 'login' | 'call' | 'remotePicture' | 'message' | 'group'

/** The functions of a video-call module. A status is "OK:" and a word, or an error text. */
export interface VideoModule {
  listen(kind: StatusKind, handler: (status: string) => void): void
  setApp(appId: string, appKey: string): void
  login(userName: string, layout: string): void
  logout(): void
  call(callType: string, callName: string, callInfo: string): void
  acceptCall(callType: string): void
  hangup(): void
  mute(isMuted: boolean): void
}

const CALL_TYPE = '2'

/**
 * Makes video calls with the given module. A page can draw its call panel from `panel`.
 * Public API that no page here uses.
 */
export function initRTC(module: VideoModule, { appId, appKey }: { appId: string; appKey: string }) {
  const panel = reactive({ isCalling: false, isShown: false, height: 0, label: '' })

  const createStatusHandler = (onSuccess?: (word: string) => void) => (status: string) =>
    status.startsWith('OK') ? onSuccess?.(status.slice('OK:'.length)) : void alert(status)

  function onCallStatus(word: string) {
    if (word === 'NORMAL') panel.isShown = false
    if (word === 'INCOMING')
      Object.assign(panel, { isShown: true, height: screen.height - 160, label: '接听' })
    if (word === 'CALLING') panel.label = '呼叫中'
  }
  module.listen('login', createStatusHandler())
  module.listen('call', createStatusHandler(onCallStatus))
  for (const kind of ['global', 'remotePicture', 'message', 'group'] as const)
    module.listen(kind, () => log(`Video call: ${kind} status`))
  module.setApp(appId, appKey)

  return {
    panel,
    loginRTC(userName: string, frameHeight = screen.height) {
      const localView = { x: 1, y: 1, w: 80, h: 100 }
      const remoteView = { x: 1, y: 1, w: screen.width, h: frameHeight - 50 }
      module.login(userName, JSON.stringify({ localView, remoteView }))
    },
    logoutRTC: () => module.logout(),
    callRTC(callName: string, callInfo: string, state: 'Call' | 'Accept' | 'Calling') {
      if (state === 'Call') module.call(CALL_TYPE, callName, callInfo)
      if (state === 'Accept') module.acceptCall(CALL_TYPE)
      panel.isCalling = true
    },
    hangupRTC() {
      module.hangup()
      panel.isCalling = false
    },
    /** Mutes or unmutes the microphone. `isMuted` is the present state as text; returns the new one. */
    muteRTC(isMuted: string): string {
      if (isMuted !== 'true' && isMuted !== 'false') return isMuted
      module.mute(isMuted === 'false')
      return String(isMuted === 'false')
    }
  }
}
