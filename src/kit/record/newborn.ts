import { asText, is, type Loose } from '@/script/loose'

/** What follows the name in titles while a record may be the child's or the mother's, and when it is hers. */
export const CHILD_OR_MOTHER = '（或其母亲）'
export const MOTHER = '（母亲病历）'

/** By an age such as "3天" or "5小时". */
export const isBabyAge = (age: Loose) =>
  /^\s*(0(?!\d)|\d+\s*(个?月|周(?!岁)|天|日|小?时|分))/.test(asText(age))

/** Whether an admission that a child may share is its mother's. A child may be called 王芳之子 for years. */
export const isMothers = ({ NianLing, XingBie }: { NianLing?: Loose; XingBie?: Loose }) =>
  !isBabyAge(NianLing) && !(parseInt(asText(NianLing)) < 10) && !is(XingBie, '男')

/** 王芳之子, and of twins 王芳之长子 or 王芳之大双. 李之语桐 has a name of her own. */
const childName = /之[子女婴]|..之\p{L}{2}/u

/**
 * Mother and newborn may share one admission, and only the lists of the ward tell them apart. A consultation or a
 * push about the child names the admission alone.
 */
export const isUnclearNewborn = (row: Record<string, any>) =>
  !asText(row.YingErID) && (childName.test(asText(row.BingRenXM)) || isBabyAge(row.NianLing))
