import { expect, test } from 'vitest'
import { barWidthPercent } from './attachments'

test.each([
  ['0:30', 50],
  ['1:30', 70],
  ['3:20', 100],
  ['?', 40],
  [null, 40]
])('a clip of %s is %i percent wide', (duration, width) => expect(barWidthPercent(duration)).toBe(width))
