import type { MailBox } from '../../../src/script/rows/mail'
import { addDays } from '../../dates'
import { oncePerPair } from '../../oncePer'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { letters, type Letter } from './data/letters'

/** One person's copy of a mail. */
export interface Mail extends Omit<Letter, 'hoursAgo' | 'other'> {
  id: string
  from: Staff
  to: Staff[]
  time: Date
}

export const mailOf = oncePerPair((institution: Institution, owner: Staff) =>
  letters.map(({ hoursAgo, other, ...letter }, index): Mail => {
    const colleague = institution.staff.find(({ department }) => department.name === other)!
    const [from, to] = ['fj', 'cg'].includes(letter.box) ? [owner, colleague] : [colleague, owner]
    const time = addDays(institution.began, -hoursAgo / 24)
    return { ...letter, id: String(index + 1), from, to: [to], time }
  })
)

/** Adds a mail to a person's box and returns its id there. */
export function deliver(
  institution: Institution,
  owner: Staff,
  box: MailBox,
  mail: Omit<Mail, 'id' | 'box'>
) {
  const all = mailOf(institution, owner)
  const id = String(all.length + 1)
  all.push({ ...mail, id, box })
  return id
}
