import { send } from '@/shell/events'
import { storage } from '@/shell/storage'
import type { PushMessageExtra } from './pushKinds'

/** What the user wants to see: the subject of a tapped notification or of a prompt. */
export interface PushWish {
  /** The notification's own. */
  title?: string
  text?: string
  extra: PushMessageExtra
  isPrompted?: true
}

export const idOf = ({ title, text, extra, isPrompted }: PushWish) =>
  JSON.stringify([title, text, extra, isPrompted])

/** Those not fulfilled yet. They outlive whatever comes between: a sign-in, a restart of the app. */
export const pushWishes = () => storage.get<PushWish[]>('pushWishes') ?? []

export const dropWish = (id: string) =>
  storage.set(
    'pushWishes',
    pushWishes().filter(wish => idOf(wish) !== id)
  )
export function keepWish(wish: PushWish): void {
  dropWish(idOf(wish))
  storage.set('pushWishes', [...pushWishes(), wish])
}

export function makeWish(wish: PushWish): void {
  keepWish(wish)
  send('pushWish', wish)
}
