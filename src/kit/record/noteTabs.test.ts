import { expect, test } from 'vitest'
import { notesOfTab, noteTabsOf } from './noteTabs'

test('tabs keep their places, and the one named first opens', () => {
  const { tabs, initialTab } = noteTabsOf(['其他', '护理记录', '病程记录'])
  expect(tabs.map(({ title }) => title)).toEqual(['病程记录', '护理记录'])
  expect(initialTab!.code).toBe('HLJL')
})

test.each([
  [['病程', '病历'], ['BCJL']],
  [
    ['病程', '护理'],
    ['BCJL', 'BLJL', '']
  ]
])('the first of the tabs %j shows the kinds %j', (names, kinds) => {
  const notes = ['BCJL', 'BLJL', ''].map(LeiXing => ({ BingChengJLID: 1, LeiXing }))
  const { tabs } = noteTabsOf(names)
  expect(notesOfTab(notes, tabs, tabs[0]).map(({ LeiXing }) => LeiXing)).toEqual(kinds)
})
