import { onEvent, send } from './events'
import { Line } from './line'
import { notify, setIconBadge, type Notice } from './notices'
import { ownId } from './preferences'

/** Says whether it has told the user itself; any other message shows as a notification. */
type Listener = (
  message: Partial<Notice> & Pick<Notice, 'extra'>
) => { isTold?: boolean; isUrgent?: boolean } | void

let tags: string[] = []
let unseen = 0
let isBroken = false
let hear: Listener = () => {}

/** Not every service answers a phone that registers. Of one that does, silence tells that the line has died. */
let isAnswering = false
/** Runs while the service owes an answer. */
let silence: ReturnType<typeof setTimeout> | undefined
function endSilence() {
  clearTimeout(silence)
  silence = undefined
}

function register() {
  if (line.send({ register: push.getRegistrationId(), tags }) && isAnswering)
    silence ??= setTimeout(() => line.redial(), 15_000)
}

type Heard =
  { kind: 'registered' } | { kind: 'push'; message: { [Field in keyof Notice]?: Notice[Field] | null } }

const line: Line<Heard> = new Line({
  opened() {
    register()
    if (isBroken) send('pushRestored')
    isBroken = false
  },
  pulse: register,
  lost() {
    endSilence()
    isBroken = true
  },
  heard(heard) {
    endSilence()
    isAnswering ||= heard.kind === 'registered'
    if (heard.kind !== 'push') return
    const { message } = heard
    const notice = {
      title: message.title ?? undefined,
      text: message.text ?? undefined,
      extra: message.extra ?? {}
    }
    const { isTold, isUrgent } = hear(notice) ?? {}
    if (document.hidden) push.setBadge(unseen + 1)
    if (document.hidden || !isTold) notify({ ...notice, isUrgent })
  }
})

onEvent('resume', () => push.setBadge(0))

/** The push client. Messages come for as long as the app runs. */
export const push = {
  /** Where the service answers. */
  init: (service: string) => line.open(service),

  /** The line has been lost and is not back yet. */
  isBroken: () => isBroken,

  /** What the service knows this phone by; nobody else may learn it. */
  getRegistrationId: () => ownId('pushRegistration'),

  /** Whose messages to take, besides those for this phone. */
  bindAliasAndTags(alias: string, groups: string[]) {
    tags = [...groups, alias].filter(Boolean)
    register()
  },

  /** How many messages have come that nobody has seen. */
  setBadge(count: number) {
    unseen = count
    setIconBadge('push', count)
  },

  /** A new listener takes the place of the old one. */
  setListener(listener: Listener) {
    hear = listener
  }
}
