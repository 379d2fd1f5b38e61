import { expect, test } from 'vitest'
import { Random } from '../../../hospital/random'
import { mergeTexts } from './mergeTexts'

const random = new Random('two devices')
let count = 0
const write = () => `[${count++}]`

const edited = (lines: string[]) =>
  [...lines, ''].flatMap(line => [
    ...(random.chance(0.15) ? [write()] : []),
    ...(line && random.chance(0.75) ? [line] : []),
    ...(random.chance(0.1) ? [write()] : [])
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
  (_, gap, textOf) => {
    for (let round = 0; round < 300; round++) {
      const before = Array.from({ length: random.whole(0, 6) }, write)
      const [theirs, own] = [edited(before), edited(before)]
      const merged = mergeTexts(textOf(before), textOf(theirs), textOf(own), gap).match(/\[\d+\]/g) ?? []
      const isKept = (line: string) => !before.includes(line) || (theirs.includes(line) && own.includes(line))
      expect(merged).toHaveLength(new Set([...theirs, ...own].filter(isKept)).size)
      for (const lines of [theirs, own])
        expect(merged.filter(line => lines.includes(line))).toEqual(lines.filter(isKept))
    }
  }
)
