import type { ReviewRole } from '../../src/script/rows/registration'
import { addDays, atHour } from '../dates'
import { oncePer } from '../oncePer'
import { pinyinInitials } from '../pinyin'
import { Random } from '../random'
import type { Institution } from './institution'
import { birthOf, identityNumber } from './people'
import type { Staff } from './staff'

/** An application for an account. */
export interface Application {
  id: string
  name: string
  /** Staff number. */
  number: string
  phone: string
  /** The community clinic that the person works for, '' for the hospital's own staff. */
  community: string
  certificate: string
  applied: Date
  review?: Review
}

interface Review {
  isApproved: boolean
  reviewer: string
  time: Date
  reason: string
  /** Null for somebody who was refused. */
  roles: ReviewRole[] | null
}

const categories = ['医生', '护士', '医技', '行政'] as const
const posts = ['科主任', '护士长']

/** Roles that a reviewer can grant. Each opens the modules for staff with that category or post. */
export const roles: ReviewRole[] = [...categories, ...posts].map((JueSeMC, index) => ({
  JueSeID: String(index + 1),
  JueSeMC
}))

const WAITING = 25

/** Some of the staff who have never used the app wait for an account, and a few were refused. */
export const applicationsOf = oncePer(({ staff, began }: Institution): Application[] => {
  const newcomers = staff.filter(({ userId }) => !userId)
  const users = staff.filter(({ userId }) => userId)
  const reviewed = [...newcomers.slice(WAITING, WAITING + 4), ...users.slice(-8)]
  const reviewer = staff.find(({ post }) => post === '主任')!.name
  return [
    ...newcomers
      .slice(0, WAITING)
      .map((person, index) => applicationOf(person, addDays(began, -1 - Math.floor(index / 3)))),
    ...reviewed.map((person, index) => ({
      ...applicationOf(person, addDays(began, -10 - index * 2)),
      review: reviewOf(person, reviewer, addDays(began, -9 - index * 2))
    }))
  ]
})

function applicationOf({ id, name, number, phone, community }: Staff, day: Date): Application {
  const random = new Random(`application ${id}`)
  const applied = atHour(day, random.whole(8, 17), random.whole(0, 59))
  return { id: `S${id}`, name, number, phone, community, certificate: '', applied }
}

function reviewOf({ userId, category, post }: Staff, reviewer: string, day: Date): Review {
  const known = { reviewer, time: atHour(day, 9, 20) }
  if (!userId)
    return { ...known, isApproved: false, reason: '手机号与人事档案不符，请核对后重新提交', roles: null }
  const granted = roles.filter(({ JueSeMC }) => [category, post].includes(JueSeMC))
  return { ...known, isApproved: true, reason: '', roles: granted }
}

/** The number under which a doctor is licensed. */
export const certificateOf = ({ category, id }: Staff) =>
  category === '医生' ? new Random(`certificate ${id}`).digits(15) : ''

/** Lets the person sign in and use the modules of the granted roles. */
export function openAccount(
  institution: Institution,
  { name, number, phone, community }: Application,
  granted: ReviewRole[]
) {
  const isGranted = (role: string) => granted.some(({ JueSeMC }) => JueSeMC === role)
  const category = categories.find(isGranted)
  const post = posts.find(isGranted)
  const person = institution.person(number) ?? hire(institution, name, number, category ?? '医生')
  Object.assign(person, {
    phone,
    community,
    userId: `U${person.id}`,
    category: category ?? person.category,
    post: post ?? person.post
  })
}

/** Adds a person who was not on the staff list, in the department of a colleague. */
function hire(institution: Institution, name: string, number: string, category: Staff['category']) {
  const colleague = institution.staff.find(person => person.category === category && !person.post)!
  const random = new Random(`newcomer ${number}`)
  const person: Staff = {
    ...colleague,
    id: `${institution.id}_${number}`,
    number,
    name,
    pinyin: pinyinInitials(name),
    identity: identityNumber(random, colleague.sex, birthOf(random, 30, institution.began)),
    password: '123456',
    usesPassword: false
  }
  institution.staff.push(person)
  return person
}
