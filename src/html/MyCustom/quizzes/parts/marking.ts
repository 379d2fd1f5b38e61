import { asNumber, equals } from '@/script/serviceValue'
import type { QuizQuestion } from '@/script/rows/reference'

export const isSingleChoice = ({ LeiXing }: QuizQuestion) => equals(LeiXing, 0)

/** The score and the entries to send; `chosenIdsByQuestion` holds the ids of the chosen options for each question. */
export function gradeAnswers(questions: QuizQuestion[], chosenIdsByQuestion: string[][]) {
  const KaoShiList = questions.flatMap((question, index) => {
    const { ID: TiMuID, TiMu: TiMuMC, DaAn: BiaoZhunDA, LeiXing, FenZhi, TiMuXH } = question
    const SuoXuanDA = chosenIdsByQuestion[index].toSorted().join('')
    if (isSingleChoice(question) && !SuoXuanDA) return []
    return { TiMuID, TiMuMC, BiaoZhunDA, SuoXuanDA, LeiXing, FenZhi, TiMuXH }
  })
  const ZongFen = KaoShiList.filter(entry => equals(entry.SuoXuanDA, entry.BiaoZhunDA)).reduce(
    (sum, { FenZhi }) => sum + Math.trunc(asNumber(FenZhi) ?? 0),
    0
  )
  return { ZongFen, KaoShiList }
}
