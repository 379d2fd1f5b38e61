import type { RowTag } from './tags'

/** The filters of a ward's list, each with a test for its patients' tags. */
const levels: Record<string, (tag: RowTag) => boolean> = {
  新入院: ({ mark }) => mark === 'newbr',
  近期手术: ({ mark }) => mark === 'shoushu',
  特级护理: ({ colour }) => colour === 'tagDivRed',
  // This tag is red at one hospital.
  一级护理: ({ colour, text }) => colour === 'tagDivBlue' || text === '一级',
  二级护理: ({ colour }) => colour === 'tagDivGreen',
  三级护理: ({ colour }) => colour === 'tagDivOrange',
  病危: ({ mark }) => mark === 'bingwei',
  病重: ({ mark }) => mark === 'bingzhong'
}

export const careLevels = ['全部', ...Object.keys(levels)]

export function isAtLevel(tags: RowTag[], careLevel: string): boolean {
  const belongs = levels[careLevel]
  return !belongs || tags.some(belongs)
}
