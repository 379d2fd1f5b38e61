import { addDays } from '../../dates'
import { memoize } from '../../memoize'
import { Random } from '../../random'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { sampleComments, typicalCases } from './data/cases'
import { withIds } from './reading'

export interface Comment {
  id: string
  author: Staff
  time: Date
  text: string
}

/** The hospital's library of cases, with likes and comments of its staff. The newest comment comes first. */
export const casesOf = memoize(({ id: hospitalId, staff, worldStart }: Institution) => {
  const random = new Random(`cases ${hospitalId}`)
  const clinicians = staff.filter(({ category }) => category === '医生')
  return withIds(typicalCases).map((typicalCase, index) => {
    const publishedAt = addDays(worldStart, -3 - index * 6)
    const comments = sampleComments
      .slice(0, index === 1 ? sampleComments.length : random.integer(1, 4))
      .map((text, commentIndex): Comment => ({
        id: `${typicalCase.id}-${commentIndex}`,
        author: random.pick(clinicians),
        time: addDays(publishedAt, 2.5 - commentIndex * 0.2),
        text
      }))
    const likers = new Set(clinicians.filter(() => random.chance(0.1)))
    return { ...typicalCase, publishedAt, comments, likers, viewCount: random.integer(80, 400) }
  })
})

export type LibraryCase = ReturnType<typeof casesOf>[number]
