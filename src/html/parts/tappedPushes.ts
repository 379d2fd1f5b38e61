import { sendEvent } from '@/shell/events'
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

export const pushIdOf = ({ title, text, extra, isPrompted }: TappedPush) =>
  JSON.stringify([title, text, extra, isPrompted])

/** Tapped pushes that aren't open yet, and critical values in open windows. They outlive sign-ins and restarts. */
export const readTappedPushes = () => storage.get('tappedPushes') ?? []

export const removeTappedPush = (id: string) =>
  storage.set(
    'tappedPushes',
    readTappedPushes().filter(push => pushIdOf(push) !== id)
  )
export function storeTappedPush(push: TappedPush): void {
  removeTappedPush(pushIdOf(push))
  storage.set('tappedPushes', [...readTappedPushes(), push])
}

/** Hands a push to `useTappedPushes`, which opens it as soon as a user is signed in. */
export function openPushWhenSignedIn(push: TappedPush): void {
  storeTappedPush(push)
  sendEvent('pushTapped', push)
}
