import { readJsonList } from '@/script/json'
import { asNumber, asText, equals } from '@/script/serviceValue'
import type {
  FormFieldValue,
  RunningFormField,
  StartFormField,
  WorkflowContent
} from '@/script/rows/workflow'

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
  /** Whether it is the user's turn to fill the field; always false in the form of a new workflow. */
  isUsersTurn: boolean
  required: boolean
  maxLength?: number
  choices: Choice[]
  /** The value as it was loaded, until the user changes it. */
  value: FormFieldValue
}

/** The entries in an answer; none if its JSON can't be read. */
export const readEntries = <Entry>({ LiuChengNR }: WorkflowContent) =>
  readJsonList<Entry>(LiuChengNR).filter(Boolean)

const choicesOf = (listText: string | null | undefined): Choice[] =>
  (listText?.trim() ? listText.split('/').filter(Boolean) : []).map(part => {
    const [text, value = text] = part.split('^')
    return { text, value }
  })

const textKindFor = (maxLength = 0) => (maxLength > 50 ? 'lines' : 'line')
export const isEmpty = (value: FormFieldValue) => (value ?? '') === ''

/** `signOffText` is the text for empty sign-off fields. Without `signOffText`, the form can only be read. */
export function toRunningField(record: RunningFormField, signOffText?: string): FormField {
  const choices = choicesOf(record.QZFW)
  const maxLength = asNumber(record.CD)
  const kind = runningKindOf(record, choices) ?? textKindFor(maxLength)
  const isUsersTurn = signOffText !== undefined && equals(record.ZDPB, 0)
  const hasControl = kind !== 'line' || maxLength !== undefined
  return {
    label: asText(record.NAME),
    kind,
    access: signOffText === undefined ? 'shown' : isUsersTurn && hasControl ? 'editable' : 'locked',
    isUsersTurn,
    required: equals(record.WEIKONG, 0),
    maxLength: kind === 'date' ? undefined : maxLength,
    choices,
    value: isUsersTurn && equals(record.SX, 9) && isEmpty(record.Value) ? signOffText : record.Value
  }
}

function runningKindOf({ LX, SX }: RunningFormField, choices: Choice[]) {
  if (equals(LX, 1) && equals(SX, 4) && choices.length) return 'choice'
  if (equals(LX, 2) && equals(SX, 4)) return 'tick'
  if (equals(LX, 4)) return 'date'
}

export function toStartField(record: StartFormField): FormField {
  const choices = choicesOf(record.QUZHIFW)
  const maxLength = asNumber(record.CHANGDU)
  return {
    label: asText(record.LIEMINGC),
    kind: startKindOf(record, choices) ?? textKindFor(maxLength),
    access: 'editable',
    isUsersTurn: false,
    required: equals(record.WEIKONG, 0),
    maxLength: equals(record.LEIXING, 4) ? undefined : maxLength,
    choices,
    value: equals(record.ZHUJIAN, 1) ? '' : asText(record.Value)
  }
}

function startKindOf({ SHUXING, SHUXINGQF, LEIXING }: StartFormField, choices: Choice[]) {
  if (equals(SHUXING, 4) && equals(SHUXINGQF, 0, 1) && choices.length)
    return equals(SHUXINGQF, 0) ? 'choice' : 'choices'
  if (equals(LEIXING, 4)) return 'date'
}

/** The values of a new workflow, with dates without dashes. */
export const startValuesOf = (fields: FormField[]) =>
  fields.map(({ label, kind, value }) => ({
    NAME: label,
    Value: kind === 'date' ? String(value).replaceAll('-', '') : value
  }))

export const isTicked = (value: FormFieldValue) => !equals(String(value ?? '').toLowerCase(), '', 'false')

/** The day of a date field as "yyyy-MM-dd", also of one that was stored without dashes; '' when it has none. */
export function dayOf(value: string): string {
  const parts = /^(\d{4})(\d\d)(\d\d)/.exec(value) ?? /^(\d{4})\D(\d\d?)\D(\d\d?)/.exec(value) ?? []
  return parts
    .slice(1)
    .map(part => part.padStart(2, '0'))
    .join('-')
}

/** The text of the chosen entry, or the stored value if it is not among the choices. */
export function fieldText({ kind, choices, value }: FormField): string {
  const text = String(value ?? '')
  return (kind === 'choice' && choices.find(choice => equals(choice.value, text))?.text) || text
}

/** The rules for passing a form on, in the order in which they are checked. */
export const formRulesOf = (fields: FormField[]) =>
  fields.flatMap(({ label, required, maxLength = Infinity, value }): [boolean, string][] => [
    [required && isEmpty(value), `${label}不能为空`],
    [typeof value === 'string' && value.length > maxLength, `${label}长度不能超过${maxLength}`]
  ])
