import type { ServiceValue } from '@/script/serviceValue'

declare module '@/shell/events' {
  interface EventPayloads {
    /** Asks the page below the header to send the mail. */
    EmailSend: undefined
    EmailSent: undefined

    // Answers for a mail. Each names its mail, because several may be half written.
    /** `mail`: the name of the mail's window. */
    AddEmailUser: { UserId: ServiceValue[]; UserName: ServiceValue[]; mail?: string }
    /** `container`: the id of the record that holds the mail's pictures. */
    EmailPictures: { container: ServiceValue; count: number }
  }
}
