/** The sentences and lines of a text: whoever changes a word of one has changed it as a whole. */
const partsOf = (text: string) =>
  text.replaceAll('\r\n', '\n').split(/(?<=[。！？；])|(?=\n|<(?:br|p|div)\b)/)

/** How a text was changed: its parts from `from` up to `to`, which said `removed`, say `now`. */
export function changeOf(before: string, text: string) {
  const [old, now] = [partsOf(before), partsOf(text)]
  let [from, to] = [0, old.length]
  while (from < to && old[from] === now[from]) from++
  while (from < to && from < now.length && old[to - 1] === now.at(-1)) {
    now.pop()
    to--
  }
  return { from, to, removed: old.slice(from, to).join(''), now: now.slice(from).join('') }
}

/** A text with the changes of two people: each in its place, or where they meet, one below the other after a `gap`. */
export function mergeTexts(before: string, theirs: string, own: string, gap: string): string {
  const parts = partsOf(before)
  const text = (from: number, to?: number) => parts.slice(from, to).join('')
  const [their, our] = [changeOf(before, theirs), changeOf(before, own)]
  const [first, second] = our.from < their.from ? [our, their] : [their, our]
  const begin = text(0, first.from) + first.now
  // "胸痛。" has become "头痛。" at one device, and "平稳。" was added at the other.
  if (first.from < second.from && first.to <= second.from)
    return begin + text(first.to, second.from) + second.now + text(second.to)
  // Both have written in the same place.
  const end = Math.max(first.to, second.to)
  const below = text(first.from, second.from) + second.now + text(second.to, end)
  return begin + text(first.to, end) + gap + below.replace(/^(\n|<br>)/, '') + text(end)
}
