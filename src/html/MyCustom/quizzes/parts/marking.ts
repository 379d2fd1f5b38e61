import { asNumber, asText, is } from '@/script/loose'
import type { Question } from '@/script/rows/reference'

export const isSingleChoice = ({ LeiXing }: Question) => is(LeiXing, 0)

/** The score and the entries to send; `chosen` holds the ids of the chosen options for each question. */
export function mark(questions: Question[], chosen: string[][]) {
  const KaoShiList = questions.flatMap((question, index) => {
    const { ID: TiMuID, TiMu: TiMuMC, DaAn: BiaoZhunDA, LeiXing, FenZhi, TiMuXH } = question
    const SuoXuanDA = chosen[index].toSorted().join('')
    if (isSingleChoice(question) && !SuoXuanDA) return []
    return { TiMuID, TiMuMC, BiaoZhunDA, SuoXuanDA, LeiXing, FenZhi, TiMuXH }
  })
  const ZongFen = KaoShiList.filter(entry => entry.SuoXuanDA === asText(entry.BiaoZhunDA)).reduce(
    (sum, { FenZhi }) => sum + Math.trunc(asNumber(FenZhi) ?? 0),
    0
  )
  return { ZongFen, KaoShiList }
}
