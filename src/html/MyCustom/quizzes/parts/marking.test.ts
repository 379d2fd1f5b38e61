import { expect, test } from 'vitest'
import type { Question } from '@/script/rows/reference'
import { mark } from './marking'

const question = { TiMuXH: 1, TiMu: '题目', TiMuXXList: [] }
const questions: Question[] = [
  { ...question, ID: 1, LeiXing: 0, DaAn: 2, FenZhi: '2.9' },
  { ...question, ID: 2, LeiXing: '1', DaAn: 'AC', FenZhi: 3 }
]

test.each([
  [[['2'], ['C', 'A']], 5, ['2', 'AC']],
  [[['1'], ['A']], 0, ['1', 'A']],
  [[['2'], ['A', 'B', 'C']], 2, ['2', 'ABC']],
  [[[], []], 0, ['']]
])('the choices %j score %i and are sent as %j', (chosen, score, sent) => {
  const { ZongFen, KaoShiList } = mark(questions, chosen)
  expect([ZongFen, KaoShiList.map(entry => entry.SuoXuanDA)]).toEqual([score, sent])
})
