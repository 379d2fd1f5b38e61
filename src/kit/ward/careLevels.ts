import type { RowTag } from './tags'

/** The filters of a ward's list, each with a test for its patients' tags. */
const careLevelTests: Record<string, (tag: RowTag) => boolean> = {
  新入院: ({ tagCode }) => tagCode === 'newbr',
  近期手术: ({ tagCode }) => tagCode === 'shoushu',
  特级护理: ({ colour }) => colour === 'tagDivRed',
  // This tag is red at one hospital.
  一级护理: ({ colour, text }) => colour === 'tagDivBlue' || text === '一级',
  二级护理: ({ colour }) => colour === 'tagDivGreen',
  三级护理: ({ colour }) => colour === 'tagDivOrange',
  病危: ({ tagCode }) => tagCode === 'bingwei',
  病重: ({ tagCode }) => tagCode === 'bingzhong'
}

export const careLevels = ['全部', ...Object.keys(careLevelTests)]

export function hasCareLevel(tags: RowTag[], careLevel: string): boolean {
  const isTagOfLevel = careLevelTests[careLevel]
  return !isTagOfLevel || tags.some(isTagOfLevel)
}
