import { asMarkup, markupOfText } from '@/kit/media/markup'
import { dayWithYear } from '@/kit/timeline/timeline'
import { asText } from '@/script/loose'
import type { ExamReport } from '@/script/rows/exams'
import type { LabReportRow, LabResultRow } from '@/script/rows/labs'
import { valueWithUnit } from '@/script/values'

export type ExamField = 'JianChaSJ' | 'JianChaJG'

/** The conclusion comes before the findings. */
export const examText = (report: ExamReport, ticked: ExamField[]) =>
  (ticked.includes('JianChaJG') ? ` 检查结果：${asMarkup(report.JianChaJG)}` : '') +
  (ticked.includes('JianChaSJ') ? ` </br> 检查所见：${asMarkup(report.JianChaSJ)}` : '')

export type SampledResult = LabResultRow & Partial<Pick<LabReportRow, 'YangBenLX'>>

export interface TickedResult {
  report: LabReportRow
  result: SampledResult
}

/** A dash before the value could be read as a minus. */
const piece = ({ result }: TickedResult) =>
  `${asText(result.ZhongWenMC)}：${valueWithUnit(result.JianYanJG, result.DanWei)}; `

/** A line for each report, so that every value follows its own date; all in the order of ticking. */
export const labText = (ticked: TickedResult[]) =>
  [...new Set(ticked.map(({ report }) => report))]
    .map(report => {
      const results = ticked.filter(one => one.report === report)
      const sample = asText(results[0].result.YangBenLX ?? report.YangBenLX)
      const day = dayWithYear(report.JieShouNF, report.JieShouSJ2)
      return `</br>${markupOfText(`${day} ${sample} ${results.map(piece).join('')}。 `)}`
    })
    .join('')
