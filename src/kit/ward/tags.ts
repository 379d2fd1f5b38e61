/** Says what kind of news a tag is; lists can be narrowed to the rows with a tag of a colour. */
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
  mark?: 'bingwei' | 'bingzhong' | 'shoushu' | 'newbr'
}

const levels: RowTag[] = [
  { text: '特级', colour: 'tagDivRed' },
  { text: '一级', colour: 'tagDivBlue' },
  { text: '二级', colour: 'tagDivGreen' },
  { text: '三级', colour: 'tagDivOrange' }
]

/** An empty level is none, not the special one. */
export const careTag = (HuLiJB: number | string | null | undefined): RowTag | undefined =>
  String(HuLiJB ?? '').trim() ? levels[Number(HuLiJB)] : undefined

export const operationTag = (ShouShuQK: string | null | undefined): RowTag | undefined =>
  ShouShuQK ? { text: ShouShuQK, colour: 'tagDivPink', mark: 'shoushu' } : undefined
