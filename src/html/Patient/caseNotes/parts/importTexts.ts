import { asMarkup, markupOfText } from '@/kit/media/markup'
import { dayWithPastYear } from '@/kit/timeline/timeline'
import { asText } from '@/script/serviceValue'
import type { ExamReport } from '@/script/rows/exams'
import type { LabReportRow, LabResultRow } from '@/script/rows/labs'
import { valueWithUnit } from '@/script/values'

export type ExamField = 'JianChaSJ' | 'JianChaJG'

/** The conclusion comes before the findings. */
export const examMarkup = (report: ExamReport, tickedFields: ExamField[]) =>
  (tickedFields.includes('JianChaJG') ? ` 检查结果：${asMarkup(report.JianChaJG)}` : '') +
  (tickedFields.includes('JianChaSJ') ? ` </br> 检查所见：${asMarkup(report.JianChaSJ)}` : '')

export type ResultWithSampleType = LabResultRow & Partial<Pick<LabReportRow, 'YangBenLX'>>

export interface TickedResult {
  report: LabReportRow
  result: ResultWithSampleType
}

/** A dash before the value could be read as a minus. */
const resultText = ({ result }: TickedResult) =>
  `${asText(result.ZhongWenMC)}：${valueWithUnit(result.JianYanJG, result.DanWei)}; `

/** A line for each report, so that every value follows its own date; all in the order of ticking. */
export const labMarkup = (tickedResults: TickedResult[]) =>
  [...new Set(tickedResults.map(({ report }) => report))]
    .map(report => {
      const results = tickedResults.filter(item => item.report === report)
      const sampleType = asText(results[0].result.YangBenLX ?? report.YangBenLX)
      const day = dayWithPastYear(report.JieShouNF, report.JieShouSJ2)
      return `</br>${markupOfText(`${day} ${sampleType} ${results.map(resultText).join('')}。 `)}`
    })
    .join('')
