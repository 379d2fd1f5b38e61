import { expect, test } from 'vitest'
import { createMenuEntries } from './menuEntries'

const usualOptions = {
  hospitalId: '0020',
  configuredEntries: ['患者备注', '血糖管理病区'],
  isInGlucoseWard: false,
  isReadOnly: false
}

test.each([
  ['what the hospital has set', {}, ['患者备注', '加入血糖管理病区']],
  ['a patient of the glucose ward', { isInGlucoseWard: true }, ['患者备注', '移出血糖管理病区']],
  ['a record that is only read', { isReadOnly: true }, []],
  ['hospital 0016', { hospitalId: '0016' }, ['新增病历', '病历下转', '病历上转', '在线帮助']],
  ['hospital 0016, only read', { hospitalId: '0016', isReadOnly: true }, []]
])('the menu for %s', (_, changedOptions, entries) => {
  expect(createMenuEntries({ ...usualOptions, ...changedOptions })).toEqual(entries)
})
