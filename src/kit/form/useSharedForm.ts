import { asText, type ServiceValue } from '@/script/serviceValue'
import { formatServerDate } from '@/script/serverDates'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { isMarkup, escapeLessThanOutsideTags, withoutTags } from '../media/markup'
import { loadBeforeSave } from './loadBeforeSave'
import { findChange, mergeTexts } from './mergeTexts'

interface SharedFormOptions<Form, Row> {
  /** Reads the record as a list of one row, which is empty if there is no record; undefined after a failure. */
  loadRecord: () => Promise<Row[] | undefined>
  formOf: (row: Row) => Form
  /** Names of the fields in questions about a conflict. A field without one is saved as the user has it. */
  fieldTitles: { [Field in keyof Form]?: string }
  codeTexts?: { [Field in keyof Form]?: Record<string, string> }
  /** The fields in which the user can keep both texts. */
  mergeableFields?: readonly (keyof Form)[]
  /** Separates two texts that were written at the same place. */
  separator?: '\n' | '<br>'
}

const datePattern = /^(\/Date\(.+\)\/|\d{4}([-/])\d\d?\2\d\d?([ T][\d:.]+)?)$/

const isIdentical = (one: unknown, other: unknown) =>
  JSON.stringify(one ?? '') === JSON.stringify(other ?? '')

const parseMarkup = (markup: string) =>
  new DOMParser().parseFromString(escapeLessThanOutsideTags(markup), 'text/html').body
const plainTextOf = (text: string) =>
  isMarkup(text) ? asText(parseMarkup(withoutTags(text)).textContent) : text

/** "2026/12/28 00:00:00" for "2026-12-28" is no change, nor is another tag or space around the same words. */
function isSameText(one: unknown, other: unknown): boolean {
  const [text, otherText] = [one, other].map(value => {
    const text = plainTextOf(asText(value as ServiceValue))
      .replace(/\s+/g, ' ')
      .trim()
    return datePattern.test(text) ? formatServerDate(text, 'yyyyMMddhhmm') : text
  })
  return text === otherText
}

/**
 * A form of a record that colleagues may change at the same time. So that a save doesn't undo their changes, it
 * begins with `if (!(await shared.mergeBeforeSave())) return`, which reads the record again and adds what was changed
 * here. Where both have changed the same field, the user sees both texts and decides.
 */
export function useSharedForm<Form extends object, Row>(form: Form, options: SharedFormOptions<Form, Row>) {
  const { loadRecord, formOf, fieldTitles, codeTexts, mergeableFields = [], separator = '\n' } = options
  const page = usePage()
  /** The record as the hospital had it when it was read or saved last. */
  let previousRecord = { ...form }
  /**
   * How the record may look although no colleague has changed it: as this form has sent it, because a save may have
   * succeeded although its answer was lost, or as it was before, because the service may not show the save yet. Half a
   * minute after a confirmed save, the old record means that a colleague has put it back.
   */
  const expectedRecords: { record: Form; expiresAt: number }[] = []

  /** Asks the user what to keep in a field that both have changed; undefined if they dismiss the question. */
  async function askWhichVersion(field: keyof Form, hospitalRecord: Form) {
    const textIn = (one: Form) => asText(one[field] as ServiceValue)
    const [previousText, hospitalText, phoneText] = [
      textIn(previousRecord),
      textIn(hospitalRecord),
      textIn(form)
    ]
    const describeChange = (text: string) => {
      const { changeStart, removed, added } = findChange(previousText, text)
      const addedText = codeTexts?.[field]?.[added] ?? plainTextOf(added).trim()
      if (addedText) return (changeStart ? '…' : '') + addedText
      const removedText = text && plainTextOf(removed).trim()
      return removedText ? `删去“${removedText}”` : plainTextOf(text).trim() || '（空）'
    }
    const questionLines = [
      `“${fieldTitles[field]}”在其他设备上也有修改，以哪个为准？`,
      `其他设备：${describeChange(hospitalText)}`,
      `本机：${describeChange(phoneText)}`
    ]
    const buttons = [
      '其他设备的',
      '本机的',
      ...(mergeableFields.includes(field) && hospitalText && phoneText ? ['都保留'] : [])
    ]
    const answerIndex = await confirm({ title: '提示', text: questionLines.join('\n'), buttons })
    if (answerIndex < 2) return [hospitalText, phoneText][answerIndex]
    const mergedText = mergeTexts(previousText, hospitalText, phoneText, separator)
    // Parsing repairs a tag that was cut in two.
    return separator === '<br>' ? parseMarkup(mergedText).innerHTML : mergedText
  }

  /** Both have changed the field, each to another text, so the user must decide. */
  const isConflict = (field: keyof Form, hospitalRecord: Form) =>
    !!fieldTitles[field] &&
    !Array.isArray(hospitalRecord[field]) &&
    !isIdentical(form[field], previousRecord[field]) &&
    !isSameText(hospitalRecord[field], previousRecord[field]) &&
    !isSameText(hospitalRecord[field], form[field])

  /** Takes a field as the hospital has it now, unless the user has changed it. */
  function mergeField(field: keyof Form, hospitalRecord: Form) {
    const [hospitalValue, phoneValue, previousValue]: any[] = [
      hospitalRecord[field],
      form[field],
      previousRecord[field]
    ]
    if (Array.isArray(hospitalValue)) {
      // Of tags, keep all that were added on either side, and none that was removed on either.
      const isKept = (one: unknown) =>
        !previousValue.includes(one) || (hospitalValue.includes(one) && phoneValue.includes(one))
      form[field] = [...new Set([...hospitalValue, ...phoneValue])].filter(isKept) as Form[typeof field]
    } else if (isIdentical(phoneValue, previousValue)) form[field] = hospitalValue
    previousRecord[field] = hospitalValue
  }

  const fieldsOf = (hospitalRecord: Form) => Object.keys({ ...form, ...hospitalRecord }) as (keyof Form)[]

  /**
   * Takes all fields. Asks the user about those of `sentFields` that a colleague has changed too; false when the user
   * dismisses a question.
   */
  async function mergeRecord(hospitalRecord: Form, sentFields: (keyof Form)[]): Promise<boolean> {
    const fields = fieldsOf(hospitalRecord)
    const equalsHospital = (record: Form) =>
      fields.every(field => isSameText(record[field], hospitalRecord[field]))
    if (expectedRecords.some(({ record, expiresAt }) => Date.now() < expiresAt && equalsHospital(record)))
      return true
    for (const field of fields) {
      if (!isConflict(field, hospitalRecord)) mergeField(field, hospitalRecord)
      else if (sentFields.includes(field)) {
        const chosenText = await askWhichVersion(field, hospitalRecord)
        if (chosenText === undefined) return false
        form[field] = chosenText as Form[typeof field]
        previousRecord[field] = hospitalRecord[field]
      }
    }
    return true
  }

  return {
    loadBeforeSave: () => loadBeforeSave(page, loadRecord),
    isChanged: () =>
      (Object.keys(form) as (keyof Form)[]).some(field => !isIdentical(form[field], previousRecord[field])),
    /** To be called after a save, with the saved fields if not all. */
    markSaved(savedFields: Partial<Form> = form) {
      expectedRecords.push({ record: previousRecord, expiresAt: Infinity })
      // Date.now(), because it goes on while the phone sleeps.
      const expiry = Date.now() + 30_000
      for (const one of expectedRecords) one.expiresAt = Math.min(one.expiresAt, expiry)
      previousRecord = { ...previousRecord, ...savedFields }
    },
    /** Fills the form from a row, except for fields that the user has changed. */
    fillForm(rows: Row[] | undefined) {
      if (!rows?.length) return
      const hospitalRecord = formOf(rows[0])
      for (const field of fieldsOf(hospitalRecord))
        if (!isConflict(field, hospitalRecord)) mergeField(field, hospitalRecord)
    },
    /** To be called before a save; false if it can't go on. `sentFields`: the fields that it sends, if not all. */
    async mergeBeforeSave(sentFields = Object.keys(form) as (keyof Form)[]): Promise<boolean> {
      const rows = await loadBeforeSave(page, loadRecord)
      if (!rows || (rows.length && !(await mergeRecord(formOf(rows[0]), sentFields)))) return false
      const record = { ...previousRecord }
      for (const field of sentFields) record[field] = form[field]
      expectedRecords.push({ record, expiresAt: Infinity })
      return true
    }
  }
}
