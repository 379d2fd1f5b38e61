import { asNumber, asText, type Loose } from '@/script/loose'

/** The colour tells the kind of a tag, and lists can be filtered by it. */
export type TagColour =
  | 'tagDivRed'
  | 'tagDivBlue'
  | 'tagDivGreen'
  | 'tagDivOrange'
  | 'tagDivPink'
  /** A critical condition. */
  | 'tagDivRed2'
  | 'tagDivBlue2'

export interface RowTag {
  text: string
  colour: TagColour
  mark?: 'bingwei' | 'bingzhong' | 'shoushu' | 'newbr' | 'vte'
}

const levels: RowTag[] = [
  { text: '特级', colour: 'tagDivRed' },
  { text: '一级', colour: 'tagDivBlue' },
  { text: '二级', colour: 'tagDivGreen' },
  { text: '三级', colour: 'tagDivOrange' }
]

/** The tag of a care level: 0 is 特级, an empty value has no tag. */
export const careTag = (HuLiJB: Loose): RowTag | undefined => levels[asNumber(HuLiJB) ?? -1]

export const operationTag = (ShouShuQK: Loose): RowTag | undefined =>
  ShouShuQK ? { text: asText(ShouShuQK), colour: 'tagDivPink', mark: 'shoushu' } : undefined

export const careTags = (row: { HuLiJB?: Loose; ShouShuQK?: Loose }): RowTag[] =>
  [careTag(row.HuLiJB), operationTag(row.ShouShuQK)].filter(tag => !!tag)
