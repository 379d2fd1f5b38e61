import { expect, test } from 'vitest'
import type { Patient } from '../patientContext'
import { nameWithMotherNote } from './nameAndBed'
import { isUncertainNewborn } from './newborn'

test.each([
  ['', '秦*女 3'],
  ['0', '秦*女 3'],
  // The newborn has its own admission.
  ['7', '秦*女 3'],
  [1, '秦*女 3（或其母亲）']
])('a report of admission 7, opened for the newborn "%s", is named "%s"', (婴儿ID, name) => {
  const patient = { 病人ID: '7', 婴儿ID, 病人姓名: '秦诗琪之女', 床号: '3', 病人信息: {} }
  expect(nameWithMotherNote(patient as unknown as Patient)).toBe(name)
})

test('a newborn with a number of its own is not mistaken for the mother', () => {
  expect(isUncertainNewborn({ BingRenXM: '秦诗琪之女', NianLing: '3天', YingErID: '1' })).toBe(false)
})

test.each([
  [{ BingRenXM: '秦诗琪之长子' }, true],
  [{ BingRenXM: '秦诗琪之大双' }, true],
  [{ BingRenXM: '秦之语桐' }, false],
  [{ BingRenXM: '秦之涣', NianLing: '68周岁' }, false]
])('%o may be a newborn: %s', (row, isUncertain) => expect(isUncertainNewborn(row)).toBe(isUncertain))
