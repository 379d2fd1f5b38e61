import { onEvent, sendEvent } from './events'
import { ReconnectingSocket } from './reconnectingSocket'
import { notifyUser, setBadgeCount, type Notice } from './notices'
import { phoneIdFor } from './preferences'

/** `tellsUserItself`: the listener has a prompt of its own, so a notification shows only while the app is hidden. */
type PushListener = (
  message: Partial<Notice> & Pick<Notice, 'extra'>
) => { tellsUserItself?: boolean; isUrgent?: boolean } | void

let subscribedTags: string[] = []
let unseenCount = 0
let isConnectionBroken = false
let pushListener: PushListener = () => {}

/** Whether the service answers a phone that registers. If so, a missing answer shows that the connection is dead. */
let answersRegistration = false
/** Reconnects unless the service answers in time. */
let answerTimer: ReturnType<typeof setTimeout> | undefined
function clearAnswerTimer() {
  clearTimeout(answerTimer)
  answerTimer = undefined
}

function registerPhone() {
  if (socket.send({ register: push.getRegistrationId(), tags: subscribedTags }) && answersRegistration)
    answerTimer ??= setTimeout(() => socket.reconnect(), 15_000)
}

type PushServiceMessage =
  { kind: 'registered' } | { kind: 'push'; message: { [Field in keyof Notice]?: Notice[Field] | null } }

const socket: ReconnectingSocket<PushServiceMessage> = new ReconnectingSocket({
  onOpen() {
    registerPhone()
    if (isConnectionBroken) sendEvent('pushRestored')
    isConnectionBroken = false
  },
  onHeartbeat: registerPhone,
  onDisconnect() {
    clearAnswerTimer()
    isConnectionBroken = true
  },
  onMessage(serviceMessage) {
    clearAnswerTimer()
    answersRegistration ||= serviceMessage.kind === 'registered'
    if (serviceMessage.kind !== 'push') return
    const { message } = serviceMessage
    const notice = {
      title: message.title ?? undefined,
      text: message.text ?? undefined,
      extra: message.extra ?? {}
    }
    const { tellsUserItself, isUrgent } = pushListener(notice) ?? {}
    if (document.hidden) push.setBadge(unseenCount + 1)
    if (document.hidden || !tellsUserItself) notifyUser({ ...notice, isUrgent })
  }
})

onEvent('resume', () => push.setBadge(0))

/** The push client. Messages come for as long as the app runs. */
export const push = {
  init: (serviceAddress: string) => socket.open(serviceAddress),

  /** Whether the connection is lost and not back yet. */
  isConnectionBroken: () => isConnectionBroken,

  /** The id under which the service knows this phone; nobody else may learn it. */
  getRegistrationId: () => phoneIdFor('pushRegistration'),

  /** Sets whose messages to receive, besides those for this phone. */
  bindAliasAndTags(alias: string, tags: string[]) {
    subscribedTags = [...tags, alias].filter(Boolean)
    registerPhone()
  },

  /** Sets the number of unseen messages, which the app's icon shows. */
  setBadge(count: number) {
    unseenCount = count
    setBadgeCount('push', count)
  },

  setListener(newListener: PushListener) {
    pushListener = newListener
  }
}
