const allOutpatientTabs = [
  { title: '挂号人次', frame: 'ReportYZMZGHRC' },
  { title: '收入分析', frame: 'ReportYZMZSRFX' },
  { title: '药占比', frame: 'ReportYZMZYZB' }
]
const allInpatientTabs = [
  { title: '出入院人数分析', frame: 'ReportYZZYCRYFX' },
  { title: '收入分析', frame: 'ReportYZZYSRFX' },
  { title: '手术情况', frame: 'ReportYZZYSSQK' },
  { title: '药占比', frame: 'ReportYZZYYZB' }
]

const tabsWithTitles = (tabs: typeof allOutpatientTabs, titlesText: string) =>
  tabs.filter(({ title }) => !titlesText || titlesText.split(',').includes(title))

/** `titlesText`: the titles that the hospital wants, joined by commas; '' for the usual ones. */
export const outpatientTabs = (titlesText: string) => tabsWithTitles(allOutpatientTabs, titlesText)

/** 药占比 only shows if the hospital lists four tabs. */
export const inpatientTabs = (titlesText: string) =>
  tabsWithTitles(
    titlesText.split(',').length === 4 ? allInpatientTabs : allInpatientTabs.slice(0, 3),
    titlesText
  )
