import { expect, test } from 'vitest'
import { Random } from '../../../hospital/random'
import { mergeTexts } from './mergeTexts'

const random = new Random('two devices')
let count = 0
const newSentence = () => `[${count++}]`

const withEdits = (lines: string[]) =>
  [...lines, ''].flatMap(line => [
    ...(random.chance(0.15) ? [newSentence()] : []),
    ...(line && random.chance(0.75) ? [line] : []),
    ...(random.chance(0.1) ? [newSentence()] : [])
  ])

test.each<[string, string, (lines: string[]) => string]>([
  ['lines', '\n', lines => lines.join('\n')],
  ['sentences', '\n', lines => lines.map(line => `${line}。`).join('')],
  ['sentences in lines', '\n', lines => lines.join('。\n').replace(/([13579]\]。)\n/g, '$1')],
  ['<br>', '<br>', lines => lines.join('<br>')],
  ['<p>', '<br>', lines => lines.map(line => `<p>${line}</p>`).join('')],
  ['sentences in <p>', '<br>', lines => `<p>${lines.join('。').replace(/([13579]\]。)/g, '$1</p><p>')}</p>`]
])(
  'two people change %s: what either has written is there once, what either has deleted is gone',
  (_, separator, textOf) => {
    for (let round = 0; round < 300; round++) {
      const previousLines = Array.from({ length: random.integer(0, 6) }, newSentence)
      const [hospitalLines, phoneLines] = [withEdits(previousLines), withEdits(previousLines)]
      const mergedLines =
        mergeTexts(textOf(previousLines), textOf(hospitalLines), textOf(phoneLines), separator).match(
          /\[\d+\]/g
        ) ?? []
      const isKept = (line: string) =>
        !previousLines.includes(line) || (hospitalLines.includes(line) && phoneLines.includes(line))
      expect(mergedLines).toHaveLength(new Set([...hospitalLines, ...phoneLines].filter(isKept)).size)
      for (const lines of [hospitalLines, phoneLines])
        expect(mergedLines.filter(line => lines.includes(line))).toEqual(lines.filter(isKept))
    }
  }
)
