import type { PushKind } from '@/script/rows/home'
import type { TappedPush } from './tappedPushes'

declare module '@/shell/events' {
  interface EventPayloads {
    /** A push has arrived. Sent only for kinds that `pushKinds` marks with `isAnnounced`. */
    ajpushMessEvent: { type: PushKind }
    pushTapped: TappedPush
    /** The app has been repaired over the network. No code here sends this event. */
    smartupdatefinish: undefined
  }
}
