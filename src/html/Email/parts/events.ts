import type { Loose } from '@/script/loose'

declare module '@/shell/events' {
  interface Events {
    /** Asks the page below the header to send the mail. */
    EmailSend: undefined
    EmailSent: undefined

    // Answers for a mail. Each names its mail, because several may be half written.
    /** `mail`: the name of the mail's window. */
    AddEmailUser: { UserId: Loose[]; UserName: Loose[]; mail?: string }
    /** `container`: the record that holds the mail's pictures. */
    EmailPictures: { container: Loose; count: number }
  }
}
