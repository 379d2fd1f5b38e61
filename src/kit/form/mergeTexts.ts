/** The sentences and lines of a text: whoever changes a word of one has changed it as a whole. */
const partsOf = (text: string) =>
  text
    .replaceAll('\r\n', '\n')
    .replace(/[。！？；](?!$)/g, '$&\0')
    .split(/\0|(?=\n|<(?:br|p|div)\b)/)

/** A part's words, without what changes when a line is deleted above it or a sentence is added behind it. */
const wordsOf = (part: string) => part.replace(/<\/?(br|p|div)\b[^>]*>|[。；]$/g, '').trim()

/** How a text was changed: its parts after `from`, which said `removed`, say `now`. */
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

/** The `old` parts that a text has `kept`, as they stand there, and what was written before each and after the last. */
function editsOf(old: string[], now: string[]) {
  const [oldWords, words] = [old.map(wordsOf), now.map(wordsOf)]
  /** What the two have in common from there on: first of all words, then empty lines. */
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

/** A text with the changes of two people: each in its place, or where they meet, one below the other after a `gap`. */
export function mergeTexts(before: string, theirs: string, own: string, gap: string): string {
  // The first line gets a break too: another one may come above it.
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
