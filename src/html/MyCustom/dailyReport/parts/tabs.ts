const outpatient = [
  { title: '挂号人次', frame: 'ReportYZMZGHRC' },
  { title: '收入分析', frame: 'ReportYZMZSRFX' },
  { title: '药占比', frame: 'ReportYZMZYZB' }
]
const inpatient = [
  { title: '出入院人数分析', frame: 'ReportYZZYCRYFX' },
  { title: '收入分析', frame: 'ReportYZZYSRFX' },
  { title: '手术情况', frame: 'ReportYZZYSSQK' },
  { title: '药占比', frame: 'ReportYZZYYZB' }
]

const named = (tabs: typeof outpatient, titles: string) =>
  tabs.filter(({ title }) => !titles || titles.split(',').includes(title))

/** `titles`: the tabs that the hospital wants; '' for the usual ones. */
export const outpatientTabs = (titles: string) => named(outpatient, titles)

/** 药占比 only shows if the hospital lists four tabs. */
export const inpatientTabs = (titles: string) =>
  named(titles.split(',').length === 4 ? inpatient : inpatient.slice(0, 3), titles)
