import { mergeTexts } from '@/kit/form/mergeTexts'
import { equals } from '@/script/serviceValue'
import type { FormFieldValue, RunningFormField } from '@/script/rows/workflow'
import { fieldText, isEmpty, isTicked, toRunningField } from './fields'

const isSame = (one: FormFieldValue, other: FormFieldValue) => String(one ?? '') === String(other ?? '')

function describeValue(record: RunningFormField): string {
  const field = toRunningField(record)
  if (field.kind === 'tick') return isTicked(field.value) ? '是' : '否'
  return fieldText(field) || '（空）'
}

/**
 * The value to send if both the user and a colleague have changed a field: in a long or sign-off text what either has
 * written, if there is room. Otherwise a sign-off stays, and the user's value replaces any other.
 */
function mergeValues(
  latestField: RunningFormField,
  loadedValue: FormFieldValue,
  editedValue: FormFieldValue
) {
  const { kind, maxLength = Infinity } = toRunningField(latestField)
  const isSignOff = equals(latestField.SX, 9)
  if (kind === 'lines' || (kind === 'line' && isSignOff)) {
    // `mergeTexts` compares line by line, so in a text of a single line each word becomes a line.
    const separator = kind === 'line' ? ' ' : '\n'
    const [loadedText, latestText, editedText] = [loadedValue, latestField.Value, editedValue].map(value =>
      String(value ?? '').replaceAll(separator, '\n')
    )
    const mergedText = mergeTexts(loadedText, latestText, editedText, '\n').replaceAll('\n', separator)
    if (mergedText.length <= maxLength) return mergedText
  }
  return isSignOff && !isEmpty(latestField.Value) ? latestField.Value : editedValue
}

/** The field to send, with a text about it if the user must know that it differs from what they have seen. */
function mergeField(
  latestField: RunningFormField,
  loadedValue: FormFieldValue,
  editedValue: FormFieldValue,
  signOffText?: string
): { field: RunningFormField; changedText?: string } {
  const { NAME, Value: latestValue } = latestField
  const isNewToUser = !isSame(latestValue, loadedValue) && !isSame(latestValue, editedValue)
  // What the app itself has entered gives way to a colleague's signature.
  const isEdited = !isSame(editedValue, loadedValue) && (editedValue !== signOffText || isEmpty(latestValue))
  if (!isEdited) {
    // What a colleague has entered into an empty field replaces nothing that the user has read.
    const needsText = isNewToUser && !isEmpty(loadedValue)
    return {
      field: latestField,
      changedText: needsText ? `${NAME}：${describeValue(latestField)}` : undefined
    }
  }
  if (!isNewToUser) return { field: { ...latestField, Value: editedValue } }
  const field = { ...latestField, Value: mergeValues(latestField, loadedValue, editedValue) }
  const replacedText = field.Value === editedValue ? `（将替换“${describeValue(latestField)}”）` : ''
  return { field, changedText: `${NAME}：${describeValue(field)}${replacedText}` }
}

export interface MergedForm {
  form: RunningFormField[]
  /** Describe the fields that differ from what the user has seen. */
  changedTexts: string[]
}

/**
 * The form as the hospital has it now, with the user's changes; undefined if it has other fields by now. `signOffText`
 * is what the app has entered itself.
 */
export function mergeForms(
  latestForm: RunningFormField[],
  loadedForm: RunningFormField[],
  editedForm: RunningFormField[],
  signOffText?: string
): MergedForm | undefined {
  const [latestNames, loadedNames] = [latestForm, loadedForm].map(form => form.map(({ NAME }) => NAME))
  if (String(latestNames) !== String(loadedNames)) return
  const mergedFields = latestForm.map((latestField, index) =>
    mergeField(latestField, loadedForm[index].Value, editedForm[index].Value, signOffText)
  )
  return {
    form: mergedFields.map(({ field }) => field),
    changedTexts: mergedFields.flatMap(({ changedText }) => changedText ?? [])
  }
}
