import { asText, type Loose } from '@/script/loose'
import { renderInstant } from '@/script/serverDates'
import { savingHere } from '@/shell/arrivals'
import { confirm } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { isMarkup, withLessThan, withoutTags } from '../media/markup'

interface Options<Form, Row> {
  /** Asks for the record: a list with it alone, or with nothing where the hospital has none; undefined after a failure. */
  read: () => Promise<Row[] | undefined>
  formOf: (row: Row) => Form
  /** What the question about a field calls it. One without a title is saved as it is here. */
  titles: { [Field in keyof Form]?: string }
  /** What the codes of a field are called. */
  names?: { [Field in keyof Form]?: Record<string, string> }
  /** Of these, the texts that have room for what both have written. */
  texts?: readonly (keyof Form)[]
  /** What parts the two there. */
  gap?: '\n' | '<br>'
}

const oneDay = /^(\/Date\(.+\)\/|\d{4}([-/])\d\d?\2\d\d?([ T][\d:.]+)?)$/

const isUntouched = (one: unknown, other: unknown) =>
  JSON.stringify(one ?? '') === JSON.stringify(other ?? '')

/** Cut between sentences and lines. */
const partsOf = (text: string) =>
  text.replaceAll('\r\n', '\n').split(/(?<=[。！？；])|(?=\n|<(?:br|p|div)\b)/)

/** What has become of a text: its parts from `from` up to `to` are `now`. */
function changeOf(before: string[], text: string) {
  const now = partsOf(text)
  let [from, to] = [0, before.length]
  while (from < to && before[from] === now[from]) from++
  while (from < to && from < now.length && before[to - 1] === now.at(-1)) {
    now.pop()
    to--
  }
  return { from, to, now: now.slice(from).join('') }
}
type Change = ReturnType<typeof changeOf>

/** The text with both changes: in their places, or one below the other where they meet. */
function withBoth(before: string[], theirs: Change, own: Change, gap: string): string {
  const text = (from: number, to?: number) => before.slice(from, to).join('')
  const [first, second] = own.from < theirs.from ? [own, theirs] : [theirs, own]
  const begin = text(0, first.from) + first.now
  if (first.from < second.from && first.to <= second.from)
    return begin + text(first.to, second.from) + second.now + text(second.to)
  const end = Math.max(first.to, second.to)
  const below = text(first.from, second.from) + second.now + text(second.to, end)
  return begin + text(first.to, end) + gap + below.replace(/^(\n|<br>)/, '') + text(end)
}

const parsed = (markup: string) => new DOMParser().parseFromString(withLessThan(markup), 'text/html').body
const words = (text: string) => (isMarkup(text) ? asText(parsed(withoutTags(text)).textContent) : text)

/** The same written in another way is no change. */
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
  /** As the hospital had it when it was read or saved last. */
  let stored = { ...form }
  /**
   * What was read or sent at each save. It is no news when it is answered again: a service may be late, and a save may
   * have counted although nobody heard so.
   */
  const known: Form[] = []

  /** Gives what is to stand in the field; undefined when the question was dismissed. */
  async function chosen(field: keyof Form, before: string, theirs: string, own: string) {
    const parts = partsOf(before)
    const changes = [changeOf(parts, theirs), changeOf(parts, own)] as const
    const told = (text: string, { from, to, now }: Change) => {
      const shown = names?.[field]?.[now] ?? words(now).trim()
      if (shown) return (from ? '…' : '') + shown
      return text ? `删去“${words(parts.slice(from, to).join('')).trim()}”` : '（空）'
    }
    const text = [
      `${titles[field]}在其他设备上也有修改，以哪个为准？`,
      `其他设备：${told(theirs, changes[0])}`,
      `本机：${told(own, changes[1])}`
    ]
    const buttons = ['其他设备的', '本机的', ...(texts.includes(field) && theirs && own ? ['都保留'] : [])]
    const answer = await confirm({ title: '提示', text: text.join('\n'), buttons })
    if (answer < 2) return [theirs, own][answer]
    const both = withBoth(parts, ...changes, gap)
    // A tag may have been cut in two.
    return gap === '<br>' ? parsed(both).innerHTML : both
  }

  /** Lays what was changed here over what was read. False after a failure, or when a question was dismissed. */
  async function layOver(rows: Row[] | undefined, asks: boolean): Promise<boolean> {
    if (!rows?.length) return !!rows
    const now = formOf(rows[0])
    const fields = Object.keys({ ...form, ...now }) as (keyof Form)[]
    if (asks && known.some(one => fields.every(field => isSame(one[field], now[field])))) return true
    for (const field of fields) {
      const [theirs, own, before]: any[] = [now[field], form[field], stored[field]]
      if (Array.isArray(theirs)) {
        const isKept = (one: unknown) => !before.includes(one) || (theirs.includes(one) && own.includes(one))
        form[field] = [...new Set([...theirs, ...own])].filter(isKept) as Form[typeof field]
      } else if (isUntouched(own, before)) form[field] = theirs
      else if (titles[field] && !isSame(theirs, before) && !isSame(theirs, own)) {
        if (!asks) continue
        const answer = await chosen(field, asText(before), asText(theirs), asText(own))
        if (answer === undefined) return false
        form[field] = answer as Form[typeof field]
      }
      stored[field] = theirs
    }
    return true
  }

  return {
    isChanged: () =>
      (Object.keys(form) as (keyof Form)[]).some(field => !isUntouched(form[field], stored[field])),
    /** The form has been saved. */
    keep: (saved = form) => void (stored = { ...saved }),
    /** Fills the form from what was read, but for what was changed here. */
    take: (rows: Row[] | undefined) => void layOver(rows, false),
    async renewed() {
      const isReady = await layOver(await savingHere(page, read()), true)
      if (isReady) known.push({ ...stored }, { ...form })
      return isReady
    }
  }
}
