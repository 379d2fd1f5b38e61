import type { ReviewRole } from '../../src/script/rows/registration'
import { addDays } from '../dates'
import { ofEach } from '../ofEach'
import { pinyinInitials } from '../pinyin'
import { Random } from '../random'
import type { Institution } from './institution'
import { birthOf, identityNumber } from './people'
import type { Staff } from './staff'

/** Somebody's wish for an account. */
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

/** What a reviewer can give: each role opens the modules of the staff of that name. */
export const roles: ReviewRole[] = [...categories, ...posts].map((JueSeMC, index) => ({
  JueSeID: String(index + 1),
  JueSeMC
}))

const WAITING = 25

/** Of the staff that never used the app most wait for an account, and some were refused. */
export const applicationsOf = ofEach((institution: Institution): Application[] => {
  const { staff, began } = institution
  const reviewer = staff.find(({ post }) => post === '主任')!.name
  const newcomers = staff.filter(({ userId }) => !userId)
  const users = staff.filter(({ userId }) => userId).slice(-8)
  const reviewed = [...newcomers.slice(WAITING, WAITING + 4), ...users]

  const waiting = newcomers.slice(0, WAITING).map((person, index) => applicationOf(person, began, index / 3))
  return [
    ...waiting,
    ...reviewed.map((person, index) => {
      const application = applicationOf(person, began, 10 + index * 2)
      const own = roles.filter(({ JueSeMC }) => [person.category, person.post].includes(JueSeMC))
      const result = person.userId
        ? { isApproved: true, reason: '', roles: own }
        : { isApproved: false, reason: '手机号与人事档案不符，请核对后重新提交', roles: null }
      return { ...application, review: { ...result, reviewer, time: addDays(application.applied, 0.9) } }
    })
  ]
})

const applicationOf = (person: Staff, began: Date, daysAgo: number): Application => ({
  id: `S${person.id}`,
  name: person.name,
  number: person.number,
  phone: person.phone,
  community: person.community,
  certificate: '',
  applied: addDays(began, -daysAgo - 0.1)
})

/** The number under which a doctor is licensed. */
export const certificateOf = ({ category, id }: Staff) =>
  category === '医生' ? new Random(`certificate ${id}`).digits(15) : ''

/** From now on the person can sign in, and has the modules of the roles. */
export function openAccount(
  institution: Institution,
  { name, number, phone, community }: Application,
  given: ReviewRole[]
) {
  const isGiven = (role: string) => given.some(({ JueSeMC }) => JueSeMC === role)
  const category = categories.find(isGiven)
  const post = posts.find(isGiven)
  const person = institution.person(number) ?? hire(institution, name, number, category ?? '医生')
  Object.assign(person, {
    phone,
    community,
    userId: `U${person.id}`,
    category: category ?? person.category,
    post: post ?? person.post
  })
}

/** Somebody whom the hospital didn't know begins beside a colleague. */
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
