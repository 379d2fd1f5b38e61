import { asText, type Loose } from '@/script/loose'
import { tellUnread } from '@/script/outcome'
import { renderInstant } from '@/script/serverDates'
import { isAsking } from '@/script/signInWindows'
import { savingHere } from '@/shell/arrivals'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { currentTurn, resume, turnOf } from '@/shell/turn'
import { isMarkup, withLessThan, withoutTags } from '../media/markup'
import { changeOf, mergeTexts } from './mergeTexts'

interface Options<Form, Row> {
  /** Asks for the record: a list with it alone, or with nothing where the hospital has none; undefined after a failure. */
  read: () => Promise<Row[] | undefined>
  formOf: (row: Row) => Form
  /** What the question about a field calls it. A field without a title is saved as it is here, without a question. */
  titles: { [Field in keyof Form]?: string }
  /** What the codes of a field are called. */
  names?: { [Field in keyof Form]?: Record<string, string> }
  /** The fields that have room for what both have written. */
  texts?: readonly (keyof Form)[]
  /** What stands between the two where they can't be told apart by their place. */
  gap?: '\n' | '<br>'
}

const oneDay = /^(\/Date\(.+\)\/|\d{4}([-/])\d\d?\2\d\d?([ T][\d:.]+)?)$/

const isUntouched = (one: unknown, other: unknown) =>
  JSON.stringify(one ?? '') === JSON.stringify(other ?? '')

const parsed = (markup: string) => new DOMParser().parseFromString(withLessThan(markup), 'text/html').body
const words = (text: string) => (isMarkup(text) ? asText(parsed(withoutTags(text)).textContent) : text)

/** "2026/12/28 00:00:00" for "2026-12-28" is no change, nor is another tag or space around the same words. */
function isSame(one: unknown, other: unknown): boolean {
  const [text, otherText] = [one, other].map(value => {
    const text = words(asText(value as Loose))
      .replace(/\s+/g, ' ')
      .trim()
    return oneDay.test(text) ? renderInstant(text, 'yyyyMMddhhmm') : text
  })
  return text === otherText
}

/**
 * A form of a record that others may write too. What they have written since it was read isn't taken back: a save begins
 * with `if (!(await shared.renewed())) return`, which reads the record again and lays over it what was changed here.
 * Where both have changed the same, the user sees the other text and decides.
 */
export function sharedForm<Form extends object, Row>(form: Form, options: Options<Form, Row>) {
  const { read, formOf, titles, names, texts = [], gap = '\n' } = options
  const page = usePage()
  /** The record as the hospital had it when it was read or saved last. */
  let stored = { ...form }
  /**
   * What was sent, and what that has replaced. A record that reads the same again holds nothing of a colleague's: a save
   * may have counted although its answer was lost, and the service may be late with one that it has confirmed. After half
   * a minute it isn't any more: then a colleague has put the record back.
   */
  const known: { record: Form; until: number }[] = []

  /** Asks the user what is to stand in a field that both have changed; undefined when the question was dismissed. */
  async function chosen(field: keyof Form, now: Form) {
    const textIn = (one: Form) => asText(one[field] as Loose)
    const [before, theirs, own] = [textIn(stored), textIn(now), textIn(form)]
    const told = (text: string) => {
      const { from, removed, now } = changeOf(before, text)
      const shown = names?.[field]?.[now] ?? words(now).trim()
      if (shown) return (from ? '…' : '') + shown
      const gone = text && words(removed).trim()
      return gone ? `删去“${gone}”` : words(text).trim() || '（空）'
    }
    const text = [
      `“${titles[field]}”在其他设备上也有修改，以哪个为准？`,
      `其他设备：${told(theirs)}`,
      `本机：${told(own)}`
    ]
    const buttons = ['其他设备的', '本机的', ...(texts.includes(field) && theirs && own ? ['都保留'] : [])]
    const answer = await confirm({ title: '提示', text: text.join('\n'), buttons })
    if (answer < 2) return [theirs, own][answer]
    const both = mergeTexts(before, theirs, own, gap)
    // A tag may have been cut in two.
    return gap === '<br>' ? parsed(both).innerHTML : both
  }

  /** Takes a field as the hospital has it `now`, unless it was changed here. False when both have changed it. */
  function takeField(field: keyof Form, now: Form): boolean {
    const [theirs, own, before]: any[] = [now[field], form[field], stored[field]]
    if (Array.isArray(theirs)) {
      // Of tags, all that were added here or there are kept, and none that was taken away here or there.
      const isKept = (one: unknown) => !before.includes(one) || (theirs.includes(one) && own.includes(one))
      form[field] = [...new Set([...theirs, ...own])].filter(isKept) as Form[typeof field]
    } else if (isUntouched(own, before)) form[field] = theirs
    else if (titles[field] && !isSame(theirs, before) && !isSame(theirs, own)) return false
    stored[field] = theirs
    return true
  }

  const fieldsOf = (now: Form) => Object.keys({ ...form, ...now }) as (keyof Form)[]

  /**
   * Takes all fields, and asks the user about those that both have changed and that are `sent`. False when a question was
   * dismissed.
   */
  async function takeNews(now: Form, sent: (keyof Form)[]): Promise<boolean> {
    const fields = fieldsOf(now)
    const reads = (record: Form) => fields.every(field => isSame(record[field], now[field]))
    if (known.some(({ record, until }) => Date.now() < until && reads(record))) return true
    for (const field of fields) {
      if (takeField(field, now) || !sent.includes(field)) continue
      const answer = await chosen(field, now)
      if (answer === undefined) return false
      form[field] = answer as Form[typeof field]
      stored[field] = now[field]
    }
    return true
  }

  /** What a save needs of the hospital first; undefined after a failure, which the user has been told of. */
  async function readNow() {
    const tap = turnOf(page)?.tap
    const told = tap?.messages
    const turn = currentTurn()
    // Behind another window too: until this one is in front again, a colleague might write what the save takes back.
    if (turn) resume({ ...turn, isTapped: false })
    const rows = await savingHere(page, read())
    if (turn) resume({ ...turn, ...currentTurn(), isTapped: turn.isTapped })
    // Nobody else tells of an answer that can't be read.
    if (!rows && tap?.messages === told && !isAsking()) tellUnread()
    return rows
  }

  return {
    readNow,
    isChanged: () =>
      (Object.keys(form) as (keyof Form)[]).some(field => !isUntouched(form[field], stored[field])),
    /** The form has been saved, or some of its fields. */
    keep(saved: Partial<Form> = form) {
      known.push({ record: stored, until: Infinity })
      // By a clock that goes on while the phone sleeps.
      const end = Date.now() + 30_000
      for (const one of known) one.until = Math.min(one.until, end)
      stored = { ...stored, ...saved }
    },
    /** Fills the form from what was read, but for what was changed here. */
    take(rows: Row[] | undefined) {
      if (!rows?.length) return
      const now = formOf(rows[0])
      for (const field of fieldsOf(now)) takeField(field, now)
    },
    /** False after a failure too. Of a form that isn't sent as a whole, `sent` names the fields that are. */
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
