import { expect, test } from 'vitest'
import type { QuizQuestion } from '@/script/rows/reference'
import { gradeAnswers } from './marking'

const question = { TiMuXH: 1, TiMu: '题目', TiMuXXList: [] }
const questions: QuizQuestion[] = [
  { ...question, ID: 1, LeiXing: 0, DaAn: 2, FenZhi: '2.9' },
  { ...question, ID: 2, LeiXing: '1', DaAn: 'AC', FenZhi: 3 }
]

test.each([
  [[['2'], ['C', 'A']], 5, ['2', 'AC']],
  [[['1'], ['A']], 0, ['1', 'A']],
  [[['2'], ['A', 'B', 'C']], 2, ['2', 'ABC']],
  [[[], []], 0, ['']]
])('the choices %j score %i and are sent as %j', (chosenIdsByQuestion, score, sentAnswers) => {
  const { ZongFen, KaoShiList } = gradeAnswers(questions, chosenIdsByQuestion)
  expect([ZongFen, KaoShiList.map(entry => entry.SuoXuanDA)]).toEqual([score, sentAnswers])
})
