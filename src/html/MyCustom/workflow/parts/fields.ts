import { readJsonList } from '@/script/json'
import { asNumber, asText, is } from '@/script/loose'
import type { FieldValue, RunningFormField, StartFormField, WorkflowContent } from '@/script/rows/workflow'

export interface Choice {
  text: string
  value: string
}

/** A field in the form of a new or a running workflow. */
export interface FormField {
  label: string
  kind: 'line' | 'lines' | 'choice' | 'choices' | 'tick' | 'date'
  /** "locked": can't be filled, although other fields of the form can. */
  access: 'editable' | 'locked' | 'shown'
  /** Whether it is the user's turn to fill the field. */
  isDue: boolean
  required: boolean
  maxLength?: number
  choices: Choice[]
  /** The value as it was loaded, until the user changes it. */
  value: FieldValue
}

/** The entries in an answer; none if its JSON can't be read. */
export const listIn = <Entry>({ LiuChengNR }: WorkflowContent) =>
  readJsonList<Entry>(LiuChengNR).filter(Boolean)

const choicesOf = (list: string | null | undefined): Choice[] =>
  (list?.trim() ? list.split('/').filter(Boolean) : []).map(part => {
    const [text, value = text] = part.split('^')
    return { text, value }
  })

const textKind = (length = 0) => (length > 50 ? 'lines' : 'line')
const isEmpty = (value: FieldValue) => (value ?? '') === ''

/** `signOff` is the text for empty sign-off fields. Without `signOff`, the form can only be read. */
export function runningField(record: RunningFormField, signOff?: string): FormField {
  const choices = choicesOf(record.QZFW)
  const length = asNumber(record.CD)
  const kind = runningKind(record, choices) ?? textKind(length)
  const isDue = signOff !== undefined && is(record.ZDPB, 0)
  const hasControl = kind !== 'line' || length !== undefined
  return {
    label: asText(record.NAME),
    kind,
    access: signOff === undefined ? 'shown' : isDue && hasControl ? 'editable' : 'locked',
    isDue,
    required: is(record.WEIKONG, 0),
    maxLength: kind === 'date' ? undefined : length,
    choices,
    value: isDue && is(record.SX, 9) && isEmpty(record.Value) ? signOff : record.Value
  }
}

function runningKind({ LX, SX }: RunningFormField, choices: Choice[]) {
  if (is(LX, 1) && is(SX, 4) && choices.length) return 'choice'
  if (is(LX, 2) && is(SX, 4)) return 'tick'
  if (is(LX, 4)) return 'date'
}

export function startField(record: StartFormField): FormField {
  const choices = choicesOf(record.QUZHIFW)
  const length = asNumber(record.CHANGDU)
  return {
    label: asText(record.LIEMINGC),
    kind: startKind(record, choices) ?? textKind(length),
    access: 'editable',
    isDue: false,
    required: is(record.WEIKONG, 0),
    maxLength: is(record.LEIXING, 4) ? undefined : length,
    choices,
    value: is(record.ZHUJIAN, 1) ? '' : asText(record.Value)
  }
}

function startKind({ SHUXING, SHUXINGQF, LEIXING }: StartFormField, choices: Choice[]) {
  if (is(SHUXING, 4) && is(SHUXINGQF, 0, 1) && choices.length) return is(SHUXINGQF, 0) ? 'choice' : 'choices'
  if (is(LEIXING, 4)) return 'date'
}

/** The values of a new workflow, with dates without dashes. */
export const startValues = (fields: FormField[]) =>
  fields.map(({ label, kind, value }) => ({
    NAME: label,
    Value: kind === 'date' ? String(value).replaceAll('-', '') : value
  }))

export const isTicked = (value: FieldValue) => !isEmpty(value) && String(value).toLowerCase() !== 'false'

/** The day of a date field as "yyyy-MM-dd", also of one that was stored without dashes; '' when it has none. */
export function dayOf(value: string): string {
  const parts = /^(\d{4})(\d\d)(\d\d)/.exec(value) ?? /^(\d{4})\D(\d\d?)\D(\d\d?)/.exec(value) ?? []
  return parts
    .slice(1)
    .map(part => part.padStart(2, '0'))
    .join('-')
}

/** The text of the chosen entry, or the stored value if it is not among the choices. */
export function shownText({ kind, choices, value }: FormField): string {
  const text = String(value ?? '')
  return (kind === 'choice' && choices.find(choice => choice.value === text)?.text) || text
}

/** The rules for passing a form on, in the order in which they are checked. */
export const rulesOf = (fields: FormField[]) =>
  fields.flatMap(({ label, required, maxLength = Infinity, value }): [boolean, string][] => [
    [required && isEmpty(value), `${label}不能为空`],
    [typeof value === 'string' && value.length > maxLength, `${label}长度不能超过${maxLength}`]
  ])
