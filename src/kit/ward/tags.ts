import { asNumber, asText, equals, type ServiceValue } from '@/script/serviceValue'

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
  tagCode?: 'bingwei' | 'bingzhong' | 'shoushu' | 'newbr' | 'vte'
}

const careLevelTags: RowTag[] = [
  { text: '特级', colour: 'tagDivRed' },
  { text: '一级', colour: 'tagDivBlue' },
  { text: '二级', colour: 'tagDivGreen' },
  { text: '三级', colour: 'tagDivOrange' }
]

/** The tag of a care level: 0 is 特级, an empty value has no tag. */
export const careLevelTagOf = (HuLiJB: ServiceValue): RowTag | undefined =>
  careLevelTags[asNumber(HuLiJB) ?? -1]

export const operationTag = (ShouShuQK: ServiceValue): RowTag | undefined =>
  equals(ShouShuQK, '', 0) ? undefined : { text: asText(ShouShuQK), colour: 'tagDivPink', tagCode: 'shoushu' }

export const careTags = (row: { HuLiJB?: ServiceValue; ShouShuQK?: ServiceValue }): RowTag[] =>
  [careLevelTagOf(row.HuLiJB), operationTag(row.ShouShuQK)].filter(tag => !!tag)
