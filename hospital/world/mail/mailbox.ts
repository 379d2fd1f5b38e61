import type { MailFolder } from '../../../src/script/rows/mail'
import { addDays } from '../../dates'
import { memoizePair } from '../../memoize'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { sampleMails, type SampleMail } from './data/letters'

/** One person's copy of a mail. */
export interface Mail extends Omit<SampleMail, 'hoursAgo' | 'other'> {
  id: string
  sender: Staff
  recipients: Staff[]
  time: Date
}

export const mailsOf = memoizePair((institution: Institution, owner: Staff) =>
  sampleMails.map(({ hoursAgo, other: otherDepartment, ...sampleMail }, index): Mail => {
    const colleague = institution.staff.find(({ department }) => department.name === otherDepartment)!
    const [sender, recipient] = ['fj', 'cg'].includes(sampleMail.box)
      ? [owner, colleague]
      : [colleague, owner]
    const time = addDays(institution.worldStart, -hoursAgo / 24)
    return { ...sampleMail, id: String(index + 1), sender, recipients: [recipient], time }
  })
)

/** Adds a mail to a person's box and returns its id there. */
export function deliverMail(
  institution: Institution,
  owner: Staff,
  folder: MailFolder,
  mail: Omit<Mail, 'id' | 'box'>
) {
  const mails = mailsOf(institution, owner)
  const id = String(mails.length + 1)
  mails.push({ ...mail, id, box: folder })
  return id
}
