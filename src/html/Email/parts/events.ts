import type { Loose } from '@/script/loose'

/** Events for a mail. Each names its mail, because several may be half written. */
declare module '@/shell/events' {
  interface Events {
    /** `mail`: the name of the mail's window. */
    AddEmailUser: { UserId: Loose[]; UserName: Loose[]; mail?: string }
    /** `container`: the record that holds the mail's pictures. */
    EmailPictures: { container: Loose; count: number }
  }
}
