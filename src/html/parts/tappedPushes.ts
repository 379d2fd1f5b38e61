import { send } from '@/shell/events'
import { storage } from '@/shell/storage'
import type { PushMessageExtra } from './pushKinds'

/** A push that the user wants to see, having tapped its notification or "查看" in its prompt. */
export interface TappedPush {
  /** Title and text of the notification. */
  title?: string
  text?: string
  extra: PushMessageExtra
  isPrompted?: true
}

export const idOf = ({ title, text, extra, isPrompted }: TappedPush) =>
  JSON.stringify([title, text, extra, isPrompted])

/** Tapped pushes that aren't open yet, and critical values in open windows. They outlive sign-ins and restarts. */
export const tappedPushes = () => storage.get('tappedPushes') ?? []

export const dropPush = (id: string) =>
  storage.set(
    'tappedPushes',
    tappedPushes().filter(push => idOf(push) !== id)
  )
export function keepPush(push: TappedPush): void {
  dropPush(idOf(push))
  storage.set('tappedPushes', [...tappedPushes(), push])
}

/** Hands a push to `useTappedPushes`, which opens it as soon as a user is signed in. */
export function openPush(push: TappedPush): void {
  keepPush(push)
  send('pushTapped', push)
}
