import type { ReviewRole } from '../../src/script/rows/registration'
import { addDays, atHour } from '../dates'
import { memoize } from '../memoize'
import { pinyinInitials } from '../pinyin'
import { Random } from '../random'
import type { Institution } from './institution'
import { inventBirthDate, inventIdentityNumber } from './people'
import type { Staff } from './staff'

/** An application for an account. */
export interface AccountApplication {
  id: string
  name: string
  staffNumber: string
  phone: string
  /** The community clinic that the person works for, '' for the hospital's own staff. */
  communityId: string
  certificateNumber: string
  appliedAt: Date
  review?: Review
}

interface Review {
  isApproved: boolean
  reviewerName: string
  time: Date
  reason: string
  /** Null for somebody who was refused. */
  roles: ReviewRole[] | null
}

const categories = ['医生', '护士', '医技', '行政'] as const
const posts = ['科主任', '护士长']

/** Roles that a reviewer can grant. Each opens the modules for staff with that category or post. */
export const grantableRoles: ReviewRole[] = [...categories, ...posts].map((JueSeMC, index) => ({
  JueSeID: String(index + 1),
  JueSeMC
}))

const WAITING_COUNT = 25

/** Some of the staff who have never used the app wait for an account, and a few were refused. */
export const accountApplicationsOf = memoize(({ staff, worldStart }: Institution): AccountApplication[] => {
  const staffWithoutAccount = staff.filter(({ userId }) => !userId)
  const staffWithAccount = staff.filter(({ userId }) => userId)
  const reviewedStaff = [
    ...staffWithoutAccount.slice(WAITING_COUNT, WAITING_COUNT + 4),
    ...staffWithAccount.slice(-8)
  ]
  const officeHeadName = staff.find(({ post }) => post === '主任')!.name
  return [
    ...staffWithoutAccount
      .slice(0, WAITING_COUNT)
      .map((person, index) => applicationOf(person, addDays(worldStart, -1 - Math.floor(index / 3)))),
    ...reviewedStaff.map((person, index) => ({
      ...applicationOf(person, addDays(worldStart, -10 - index * 2)),
      review: reviewOf(person, officeHeadName, addDays(worldStart, -9 - index * 2))
    }))
  ]
})

function applicationOf({ id, name, staffNumber, phone, communityId }: Staff, day: Date): AccountApplication {
  const random = new Random(`application ${id}`)
  const appliedAt = atHour(day, random.integer(8, 17), random.integer(0, 59))
  return { id: `S${id}`, name, staffNumber, phone, communityId, certificateNumber: '', appliedAt }
}

function reviewOf({ userId, category, post }: Staff, officeHeadName: string, day: Date): Review {
  const reviewerAndTime = { reviewerName: officeHeadName, time: atHour(day, 9, 20) }
  if (!userId)
    return {
      ...reviewerAndTime,
      isApproved: false,
      reason: '手机号与人事档案不符，请核对后重新提交',
      roles: null
    }
  const grantedRoles = grantableRoles.filter(({ JueSeMC }) => [category, post].includes(JueSeMC))
  return { ...reviewerAndTime, isApproved: true, reason: '', roles: grantedRoles }
}

/** The number under which a doctor is licensed. */
export const certificateNumberOf = ({ category, id }: Staff) =>
  category === '医生' ? new Random(`certificate ${id}`).digits(15) : ''

/** Lets the person sign in and use the modules of the granted roles. */
export function openAccount(
  institution: Institution,
  { name, staffNumber, phone, communityId }: AccountApplication,
  grantedRoles: ReviewRole[]
) {
  const isGranted = (role: string) => grantedRoles.some(({ JueSeMC }) => JueSeMC === role)
  const category = categories.find(isGranted)
  const post = posts.find(isGranted)
  const person =
    institution.findPerson(staffNumber) ?? addToStaff(institution, name, staffNumber, category ?? '医生')
  Object.assign(person, {
    phone,
    communityId,
    userId: `U${person.id}`,
    category: category ?? person.category,
    post: post ?? person.post
  })
}

/** Adds a person who was not on the staff list, in the department of a colleague. */
function addToStaff(
  institution: Institution,
  name: string,
  staffNumber: string,
  category: Staff['category']
) {
  const colleague = institution.staff.find(person => person.category === category && !person.post)!
  const random = new Random(`newcomer ${staffNumber}`)
  const person: Staff = {
    ...colleague,
    id: `${institution.id}_${staffNumber}`,
    staffNumber,
    name,
    pinyin: pinyinInitials(name),
    identity: inventIdentityNumber(
      random,
      colleague.sex,
      inventBirthDate(random, 30, institution.worldStart)
    ),
    password: '123456',
    usesPassword: false
  }
  institution.staff.push(person)
  return person
}
