import { expect, test } from 'vitest'
import { notesOfTab, noteTabsOf } from './noteTabs'

test('tabs keep their places, and the one named first opens', () => {
  const { tabs, initialTab } = noteTabsOf(['其他', '护理记录', '病程记录'])
  expect(tabs.map(({ title }) => title)).toEqual(['病程记录', '护理记录'])
  expect(initialTab!.code).toBe('HLJL')
})

test.each([
  ['病程', ['病程', '病历'], ['BCJL']],
  ['病历', ['病程', '病历'], ['BLJL', 'SSJL', '', null]],
  ['病程', ['病程', '护理'], ['BCJL', 'BLJL', 'SSJL', '', null]]
])('the tab %s of %j shows the kinds %j', (title, names, kinds) => {
  const notes = ['BCJL', 'BLJL', 'SSJL', '', null].map(LeiXing => ({ BingChengJLID: 1, LeiXing }))
  const { tabs } = noteTabsOf(names)
  const chosenTab = tabs.find(tab => tab.title === title)!
  expect(notesOfTab(notes, tabs, chosenTab).map(({ LeiXing }) => LeiXing)).toEqual(kinds)
})
