import { expect, test } from 'vitest'
import type { LabReportRow } from '@/script/rows/labs'
import { examMarkup, labMarkup } from './importTexts'

test('the conclusion comes before the findings; markup stays and text is no markup', () => {
  const report = { JianChaSJ: 'E/A<1\r\n余正常', JianChaJG: '<b>左室肥厚</b>' }
  expect(examMarkup(report, ['JianChaSJ', 'JianChaJG'])).toBe(
    ' 检查结果：<b>左室肥厚</b> </br> 检查所见：E/A&lt;1<br>余正常'
  )
  expect(examMarkup(report, [])).toBe('')
})

test('values of two reports with the same name each follow their own date, with the year if it is not the present one', () => {
  const [thisYearsReport, reportOf2019] = [
    { JieShouSJ2: '03-04' },
    { JieShouNF: '2019', JieShouSJ2: '03-06' }
  ].map(day => ({ XiangMuMC: '电解质', YangBenLX: '血清', ...day }) as LabReportRow)
  const toTickedResult = (
    report: LabReportRow,
    ZhongWenMC: string,
    JianYanJG: string,
    DanWei = 'mmol/L'
  ) => ({
    report,
    result: { JianYanZBID: '1', ZhongWenMC, JianYanJG, DanWei }
  })
  expect(
    labMarkup([
      toTickedResult(thisYearsReport!, '钾', '2.6'),
      toTickedResult(reportOf2019!, '白细胞', '12.5', '10^9/L'),
      toTickedResult(thisYearsReport!, '剩余碱', '+3.2')
    ])
  ).toBe(
    '</br>03-04 血清 钾：2.6mmol/L; 剩余碱：+3.2mmol/L; 。 </br>2019-03-06 血清 白细胞：12.5×10^9/L; 。 '
  )
})
