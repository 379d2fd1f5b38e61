/** Splits a text into sentences and lines. Each is merged as a whole, even if only a word has changed. */
const partsOf = (text: string) =>
  text
    .replaceAll('\r\n', '\n')
    .replace(/[。！？；](?!$)/g, '$&\0')
    .split(/\0|(?=\n|<(?:br|p|div)\b)/)

/** The words of a part, without the line break and full stop, which may change with the parts beside it. */
const wordsOf = (part: string) => part.replace(/<\/?(br|p|div)\b[^>]*>|[。；]$/g, '').trim()

/** What was changed in a text: from its part `changeStart` on, `added` stands in place of `removed`. */
export function findChange(previousText: string, text: string) {
  const [previousParts, parts] = [partsOf(previousText), partsOf(text)]
  const isSamePart = (index: number) => wordsOf(previousParts.at(index)!) === wordsOf(parts.at(index)!)
  let changeStart = 0
  while (changeStart < previousParts.length && changeStart < parts.length && isSamePart(changeStart))
    changeStart++
  while (changeStart < previousParts.length && changeStart < parts.length && isSamePart(-1)) {
    previousParts.pop()
    parts.pop()
  }
  return {
    changeStart,
    removed: previousParts.slice(changeStart).join(''),
    added: parts.slice(changeStart).join('')
  }
}

/** Compares a text with its previous version: `keptParts` are still there, `writtenParts` are new between them. */
function compareParts(previousParts: string[], parts: string[]) {
  const [previousWords, words] = [previousParts.map(wordsOf), parts.map(wordsOf)]
  /** How much `previousParts` and `parts` have in common from positions i and j on. Empty lines count for little. */
  const commonWeight = Array.from({ length: previousParts.length + 1 }, () =>
    Array<number>(parts.length + 1).fill(0)
  )
  for (let i = previousParts.length - 1; i >= 0; i--)
    for (let j = parts.length - 1; j >= 0; j--)
      commonWeight[i][j] =
        previousWords[i] === words[j]
          ? commonWeight[i + 1][j + 1] + (words[j] ? 1000 : 1)
          : Math.max(commonWeight[i + 1][j], commonWeight[i][j + 1])

  const keptParts: (string | undefined)[] = []
  const writtenParts = Array.from({ length: previousParts.length + 1 }, (): string[] => [])
  for (let i = 0, j = 0; i < previousParts.length || j < parts.length;)
    if (previousWords[i] === words[j]) keptParts[i++] = parts[j++]
    else if (commonWeight[i][j + 1] === commonWeight[i][j]) writtenParts[i].push(parts[j++])
    else i++
  return { keptParts, writtenParts }
}

const isBeginningOf = (parts: string[], allParts: string[]) =>
  parts.every((part, index) => part === allParts[index])

/** What two people have written at the same place: one text if it begins with the other, otherwise both. */
function newTextsOf(hospitalParts: string[], phoneParts: string[]): string[] {
  const [hospitalText, phoneText] = [hospitalParts.join(''), phoneParts.join('')]
  if (isBeginningOf(hospitalParts, phoneParts)) return [phoneText]
  return isBeginningOf(phoneParts, hospitalParts) ? [hospitalText] : [hospitalText, phoneText]
}

/** A text with two people's changes. If both have written at the same place, a `separator` stands between the two. */
export function mergeTexts(
  previousText: string,
  hospitalText: string,
  phoneText: string,
  separator: string
): string {
  // The first line gets a break too, because a new line may come above it.
  const [previousParts, ...otherParts] = [previousText, hospitalText, phoneText].map(text =>
    partsOf(/^<(p|div)\b/.test(text) ? text : separator + text)
  )
  const [hospitalEdits, phoneEdits] = otherParts.map(text => compareParts(previousParts, text))
  let mergedText = ''
  function appendText(text: string, isBelowOther = false) {
    const needsSeparator = isBelowOther || !/[。！？；>]$/.test(mergedText)
    if (mergedText && text && needsSeparator && !/^(\n|<(br|p|div)\b)/.test(text)) mergedText += separator
    mergedText += text
  }
  for (let i = 0; i <= previousParts.length; i++) {
    const newTexts = newTextsOf(hospitalEdits.writtenParts[i], phoneEdits.writtenParts[i])
    newTexts.forEach((text, position) => appendText(text, position > 0))
    const [hospitalPart, phonePart] = [hospitalEdits.keptParts[i], phoneEdits.keptParts[i]]
    if (hospitalPart !== undefined && phonePart !== undefined)
      appendText(hospitalPart === previousParts[i] ? phonePart : hospitalPart)
  }
  return mergedText.replace(/^(\n|<br>)/, '')
}
