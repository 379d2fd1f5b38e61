import { onEvent, send } from './events'
import { ReconnectingSocket } from './reconnectingSocket'
import { notify, setIconBadge, type Notice } from './notices'
import { ownId } from './preferences'

/** `isTold`: the listener has told the user itself, so a notification shows only while the app is hidden. */
type Listener = (
  message: Partial<Notice> & Pick<Notice, 'extra'>
) => { isTold?: boolean; isUrgent?: boolean } | void

let tags: string[] = []
let unseen = 0
let isBroken = false
let listener: Listener = () => {}

/** Whether the service answers a phone that registers. If so, a missing answer shows that the connection is dead. */
let isAnswering = false
/** Reconnects unless the service answers in time. */
let timeout: ReturnType<typeof setTimeout> | undefined
function endTimeout() {
  clearTimeout(timeout)
  timeout = undefined
}

function register() {
  if (socket.send({ register: push.getRegistrationId(), tags }) && isAnswering)
    timeout ??= setTimeout(() => socket.reconnect(), 15_000)
}

type Received =
  { kind: 'registered' } | { kind: 'push'; message: { [Field in keyof Notice]?: Notice[Field] | null } }

const socket: ReconnectingSocket<Received> = new ReconnectingSocket({
  opened() {
    register()
    if (isBroken) send('pushRestored')
    isBroken = false
  },
  heartbeat: register,
  disconnected() {
    endTimeout()
    isBroken = true
  },
  received(data) {
    endTimeout()
    isAnswering ||= data.kind === 'registered'
    if (data.kind !== 'push') return
    const { message } = data
    const notice = {
      title: message.title ?? undefined,
      text: message.text ?? undefined,
      extra: message.extra ?? {}
    }
    const { isTold, isUrgent } = listener(notice) ?? {}
    if (document.hidden) push.setBadge(unseen + 1)
    if (document.hidden || !isTold) notify({ ...notice, isUrgent })
  }
})

onEvent('resume', () => push.setBadge(0))

/** The push client. Messages come for as long as the app runs. */
export const push = {
  init: (service: string) => socket.open(service),

  /** Whether the connection is lost and not back yet. */
  isBroken: () => isBroken,

  /** The id under which the service knows this phone; nobody else may learn it. */
  getRegistrationId: () => ownId('pushRegistration'),

  /** Sets whose messages to receive, besides those for this phone. */
  bindAliasAndTags(alias: string, groups: string[]) {
    tags = [...groups, alias].filter(Boolean)
    register()
  },

  /** Sets the number of unseen messages, which the app's icon shows. */
  setBadge(count: number) {
    unseen = count
    setIconBadge('push', count)
  },

  setListener(next: Listener) {
    listener = next
  }
}
