import { addDays } from '../../dates'
import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { remarks, typicalCases } from './data/cases'
import { numbered } from './reading'

export interface Comment {
  id: string
  author: Staff
  time: Date
  text: string
}

/** The hospital's library of cases, with likes and comments of its staff. The newest comment comes first. */
export const casesOf = oncePer(({ id: hospital, staff, began }: Institution) => {
  const random = new Random(`cases ${hospital}`)
  const clinicians = staff.filter(({ category }) => category === '医生')
  return numbered(typicalCases).map((typicalCase, index) => {
    const published = addDays(began, -3 - index * 6)
    const comments = remarks
      .slice(0, index === 1 ? remarks.length : random.whole(1, 4))
      .map((text, position): Comment => ({
        id: `${typicalCase.id}-${position}`,
        author: random.pick(clinicians),
        time: addDays(published, 2.5 - position * 0.2),
        text
      }))
    const likers = new Set(clinicians.filter(() => random.chance(0.1)))
    return { ...typicalCase, published, comments, likers, readers: random.whole(80, 400) }
  })
})

export type LibraryCase = ReturnType<typeof casesOf>[number]
