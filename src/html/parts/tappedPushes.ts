import { send } from '@/shell/events'
import { storage } from '@/shell/storage'
import type { PushMessageExtra } from './pushKinds'

/** A push that the user wants to see: its notification was tapped, or "查看" below its question. */
export interface TappedPush {
  /** The notification's own. */
  title?: string
  text?: string
  extra: PushMessageExtra
  isPrompted?: true
}

export const idOf = ({ title, text, extra, isPrompted }: TappedPush) =>
  JSON.stringify([title, text, extra, isPrompted])

/** Those not opened yet, and critical values in open windows. They outlive a sign-in and a restart of the app. */
export const tappedPushes = () => storage.get<TappedPush[]>('tappedPushes') ?? []

export const dropPush = (id: string) =>
  storage.set(
    'tappedPushes',
    tappedPushes().filter(push => idOf(push) !== id)
  )
export function keepPush(push: TappedPush): void {
  dropPush(idOf(push))
  storage.set('tappedPushes', [...tappedPushes(), push])
}

/** It opens as soon as somebody is signed in: `useTappedPushes` sees to that. */
export function openPush(push: TappedPush): void {
  keepPush(push)
  send('pushTapped', push)
}
