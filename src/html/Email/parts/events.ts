import type { Loose } from '@/script/loose'

/** What the pages of a mail tell it: which one, as several may be half written. */
declare module '@/shell/events' {
  interface Events {
    /** `mail`: the name of its window. */
    AddEmailUser: { UserId: Loose[]; UserName: Loose[]; mail?: string }
    /** `container`: the record that holds its pictures. */
    EmailPictures: { container: Loose; count: number }
  }
}
