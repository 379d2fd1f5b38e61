import type { Loose } from '@/script/loose'

declare module '@/shell/events' {
  interface Events {
    /** No page sends it. */
    ChangePatientNumber: { number: Loose }
  }
}
