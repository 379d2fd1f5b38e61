import { asText, type Loose } from '@/script/loose'
import { showSaveNotSent } from '@/script/outcome'
import { renderInstant } from '@/script/serverDates'
import { isAppLocked } from '@/script/signInWindows'
import { savingWhileOpen } from '@/shell/pendingInputs'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { currentTurn, setTurn, turnOf } from '@/shell/turn'
import { isMarkup, escapeLessThan, withoutTags } from '../media/markup'
import { changeOf, mergeTexts } from './mergeTexts'

interface Options<Form, Row> {
  /** Reads the record as a list of one row, which is empty if there is no record; undefined after a failure. */
  read: () => Promise<Row[] | undefined>
  formOf: (row: Row) => Form
  /** Names of the fields in questions about a conflict. A field without one is saved as the user has it. */
  titles: { [Field in keyof Form]?: string }
  /** Texts for the codes of a field. */
  names?: { [Field in keyof Form]?: Record<string, string> }
  /** The fields in which the user can keep both texts. */
  texts?: readonly (keyof Form)[]
  /** Separates two texts that were written at the same place. */
  gap?: '\n' | '<br>'
}

const datePattern = /^(\/Date\(.+\)\/|\d{4}([-/])\d\d?\2\d\d?([ T][\d:.]+)?)$/

const isUntouched = (one: unknown, other: unknown) =>
  JSON.stringify(one ?? '') === JSON.stringify(other ?? '')

const parsed = (markup: string) => new DOMParser().parseFromString(escapeLessThan(markup), 'text/html').body
const words = (text: string) => (isMarkup(text) ? asText(parsed(withoutTags(text)).textContent) : text)

/** "2026/12/28 00:00:00" for "2026-12-28" is no change, nor is another tag or space around the same words. */
function isSame(one: unknown, other: unknown): boolean {
  const [text, otherText] = [one, other].map(value => {
    const text = words(asText(value as Loose))
      .replace(/\s+/g, ' ')
      .trim()
    return datePattern.test(text) ? renderInstant(text, 'yyyyMMddhhmm') : text
  })
  return text === otherText
}

/**
 * A form of a record that colleagues may change at the same time. So that a save doesn't undo their changes, it
 * begins with `if (!(await shared.renewed())) return`, which reads the record again and adds what was changed here.
 * Where both have changed the same field, the user sees both texts and decides.
 */
export function sharedForm<Form extends object, Row>(form: Form, options: Options<Form, Row>) {
  const { read, formOf, titles, names, texts = [], gap = '\n' } = options
  const page = usePage()
  /** The record as the hospital had it when it was read or saved last. */
  let stored = { ...form }
  /**
   * The record as this form has sent it, and as it was before. If the hospital answers with one of these, no
   * colleague has changed the record: a save may have succeeded although its answer was lost, or the service may not
   * show a confirmed save yet. Half a minute after a confirmed save, the old record means that a colleague has put it
   * back.
   */
  const known: { record: Form; until: number }[] = []

  /** Asks the user what to keep in a field that both have changed; undefined if they dismiss the question. */
  async function askWhich(field: keyof Form, now: Form) {
    const textIn = (one: Form) => asText(one[field] as Loose)
    const [before, theirs, own] = [textIn(stored), textIn(now), textIn(form)]
    const changeText = (text: string) => {
      const { from, removed, now } = changeOf(before, text)
      const shown = names?.[field]?.[now] ?? words(now).trim()
      if (shown) return (from ? '…' : '') + shown
      const gone = text && words(removed).trim()
      return gone ? `删去“${gone}”` : words(text).trim() || '（空）'
    }
    const text = [
      `“${titles[field]}”在其他设备上也有修改，以哪个为准？`,
      `其他设备：${changeText(theirs)}`,
      `本机：${changeText(own)}`
    ]
    const buttons = ['其他设备的', '本机的', ...(texts.includes(field) && theirs && own ? ['都保留'] : [])]
    const answer = await confirm({ title: '提示', text: text.join('\n'), buttons })
    if (answer < 2) return [theirs, own][answer]
    const both = mergeTexts(before, theirs, own, gap)
    // Parsing repairs a tag that was cut in two.
    return gap === '<br>' ? parsed(both).innerHTML : both
  }

  /**
   * Takes a field as the hospital has it `now`, unless the user has changed it. Returns false if both have changed it
   * and the user must decide.
   */
  function takeField(field: keyof Form, now: Form): boolean {
    const [theirs, own, before]: any[] = [now[field], form[field], stored[field]]
    if (Array.isArray(theirs)) {
      // Of tags, keep all that were added on either side, and none that was removed on either.
      const isKept = (one: unknown) => !before.includes(one) || (theirs.includes(one) && own.includes(one))
      form[field] = [...new Set([...theirs, ...own])].filter(isKept) as Form[typeof field]
    } else if (isUntouched(own, before)) form[field] = theirs
    else if (titles[field] && !isSame(theirs, before) && !isSame(theirs, own)) return false
    stored[field] = theirs
    return true
  }

  const fieldsOf = (now: Form) => Object.keys({ ...form, ...now }) as (keyof Form)[]

  /**
   * Takes all fields. Asks the user about `sent` fields that a colleague has changed too; false when the user
   * dismisses a question.
   */
  async function takeNews(now: Form, sent: (keyof Form)[]): Promise<boolean> {
    const fields = fieldsOf(now)
    const reads = (record: Form) => fields.every(field => isSame(record[field], now[field]))
    if (known.some(({ record, until }) => Date.now() < until && reads(record))) return true
    for (const field of fields) {
      if (takeField(field, now) || !sent.includes(field)) continue
      const answer = await askWhich(field, now)
      if (answer === undefined) return false
      form[field] = answer as Form[typeof field]
      stored[field] = now[field]
    }
    return true
  }

  /** Reads the record before a save; undefined after a failure, which the user has been told of. */
  async function readNow() {
    const tap = turnOf(page)?.tap
    const messagesBefore = tap?.messages
    const turn = currentTurn()
    // Doesn't wait until this window is in front again: meanwhile a colleague might write what the save would undo.
    if (turn) setTurn({ ...turn, isTapped: false })
    const rows = await savingWhileOpen(page, read())
    if (turn) setTurn({ ...turn, ...currentTurn(), isTapped: turn.isTapped })
    // An answer that can't be read has shown no message yet.
    if (!rows && tap?.messages === messagesBefore && !isAppLocked()) showSaveNotSent()
    return rows
  }

  return {
    readNow,
    isChanged: () =>
      (Object.keys(form) as (keyof Form)[]).some(field => !isUntouched(form[field], stored[field])),
    /** To be called after a save, with the saved fields if not all. */
    keep(saved: Partial<Form> = form) {
      known.push({ record: stored, until: Infinity })
      // Date.now(), because it goes on while the phone sleeps.
      const end = Date.now() + 30_000
      for (const one of known) one.until = Math.min(one.until, end)
      stored = { ...stored, ...saved }
    },
    /** Fills the form from a row, except for fields that the user has changed. */
    take(rows: Row[] | undefined) {
      if (!rows?.length) return
      const now = formOf(rows[0])
      for (const field of fieldsOf(now)) takeField(field, now)
    },
    /** To be called before a save; false if it can't go on. `sent` names the fields that it sends, if not all. */
    async renewed(sent = Object.keys(form) as (keyof Form)[]): Promise<boolean> {
      const rows = await readNow()
      if (!rows || (rows.length && !(await takeNews(formOf(rows[0]), sent)))) return false
      const record = { ...stored }
      for (const field of sent) record[field] = form[field]
      known.push({ record, until: Infinity })
      return true
    }
  }
}
