import { asText, equals, type ServiceValue } from '@/script/serviceValue'

/** Notes after the name in titles: the record may be the mother's, or is the mother's. */
export const CHILD_OR_MOTHER_NOTE = '（或其母亲）'
export const MOTHER_NOTE = '（母亲病历）'

/** Whether an age is given in months or smaller units, as "3天" or "5小时". */
export const isBabyAge = (age: ServiceValue) =>
  /^\s*(0(?!\d)|\d+\s*(个?月|周(?!岁)|天|日|小?时|分))/.test(asText(age))

/** Whether an admission that a child may share is its mother's. Even a nine-year-old may be called 王芳之子. */
export const isMothersAdmission = ({
  NianLing,
  XingBie
}: {
  NianLing?: ServiceValue
  XingBie?: ServiceValue
}) => !isBabyAge(NianLing) && !(parseInt(asText(NianLing)) < 10) && !equals(XingBie, '男')

/** Matches newborns named after their mother: 王芳之子, or as twins 王芳之长子 and 王芳之大双. 李之语桐 is a full name. */
const childNamePattern = /之[子女婴]|..之\p{L}{2}/u

/**
 * Whether a row may be a newborn's or its mother's. They may share an admission, and only ward lists have the
 * `YingErID` that tells them apart, not a consultation or a push.
 */
export const isUncertainNewborn = (row: Record<string, any>) =>
  equals(row.YingErID, '') && (childNamePattern.test(asText(row.BingRenXM)) || isBabyAge(row.NianLing))
