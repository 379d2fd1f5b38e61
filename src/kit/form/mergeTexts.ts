/** Splits a text into sentences and lines. Each is merged as a whole, even if only a word has changed. */
const partsOf = (text: string) =>
  text
    .replaceAll('\r\n', '\n')
    .replace(/[。！？；](?!$)/g, '$&\0')
    .split(/\0|(?=\n|<(?:br|p|div)\b)/)

/** The words of a part, without the line break and full stop, which may change with the parts beside it. */
const wordsOf = (part: string) => part.replace(/<\/?(br|p|div)\b[^>]*>|[。；]$/g, '').trim()

/** What was changed in a text: from its part `from` on, `now` stands in place of `removed`. */
export function changeOf(before: string, text: string) {
  const [old, now] = [partsOf(before), partsOf(text)]
  const isSame = (at: number) => wordsOf(old.at(at)!) === wordsOf(now.at(at)!)
  let from = 0
  while (from < old.length && from < now.length && isSame(from)) from++
  while (from < old.length && from < now.length && isSame(-1)) {
    old.pop()
    now.pop()
  }
  return { from, removed: old.slice(from).join(''), now: now.slice(from).join('') }
}

/** Compares the parts of a text `now` with the `old` ones: which are `kept`, and what is `written` between them. */
function editsOf(old: string[], now: string[]) {
  const [oldWords, words] = [old.map(wordsOf), now.map(wordsOf)]
  /** How much `old` and `now` have in common from positions i and j on. Empty lines count for little. */
  const common = Array.from({ length: old.length + 1 }, () => Array<number>(now.length + 1).fill(0))
  for (let i = old.length - 1; i >= 0; i--)
    for (let j = now.length - 1; j >= 0; j--)
      common[i][j] =
        oldWords[i] === words[j]
          ? common[i + 1][j + 1] + (words[j] ? 1000 : 1)
          : Math.max(common[i + 1][j], common[i][j + 1])

  const kept: (string | undefined)[] = []
  const written = Array.from({ length: old.length + 1 }, (): string[] => [])
  for (let i = 0, j = 0; i < old.length || j < now.length;)
    if (oldWords[i] === words[j]) kept[i++] = now[j++]
    else if (common[i][j + 1] === common[i][j]) written[i].push(now[j++])
    else i++
  return { kept, written }
}

const isBeginning = (parts: string[], whole: string[]) => parts.every((part, at) => part === whole[at])

/** A text with two people's changes. If both have written at the same place, a `gap` stands between the two. */
export function mergeTexts(before: string, theirs: string, own: string, gap: string): string {
  // The first line gets a break too, because a new line may come above it.
  const [old, ...texts] = [before, theirs, own].map(text =>
    partsOf(/^<(p|div)\b/.test(text) ? text : gap + text)
  )
  const [their, our] = texts.map(text => editsOf(old, text))
  let merged = ''
  function add(text: string, isBelow = false) {
    const isApart = isBelow || !/[。！？；>]$/.test(merged)
    if (merged && text && isApart && !/^(\n|<(br|p|div)\b)/.test(text)) merged += gap
    merged += text
  }
  for (let i = 0; i <= old.length; i++) {
    const [written, below] = [their.written[i], our.written[i]]
    const isTwice = isBeginning(written, below)
    if (!isTwice) add(written.join(''))
    if (isTwice || !isBeginning(below, written)) add(below.join(''), !isTwice)
    const [theirs, ours] = [their.kept[i], our.kept[i]]
    if (theirs !== undefined && ours !== undefined) add(theirs === old[i] ? ours : theirs)
  }
  return merged.replace(/^(\n|<br>)/, '')
}
