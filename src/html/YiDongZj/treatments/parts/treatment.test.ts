import { expect, test } from 'vitest'
import { isSelfPaid } from '@/kit/orders/items'
import type { TreatmentItem } from '@/script/rows/ordering'
import { withDefaults } from './treatment'

test.each([
  [null, '1'],
  [0, '1'],
  ['2', '2'],
  ['.5', '0.5'],
  ['1.0', '1']
])('a catalogue quantity of %j is ordered as %j', (ShuLiang, orderedQuantity) => {
  expect(withDefaults({ ShuLiang, KeShiID: 3 })).toMatchObject({ ShuLiang: orderedQuantity, KeShiID: 3 })
})

test('what the catalogue calls self-paid is ordered so, unless the doctor has chosen otherwise', () => {
  const isOrderedSelfPaid = (item: TreatmentItem) => isSelfPaid(withDefaults({ ...item, KeShiID: 3 }))
  expect(
    [{ ZiFuBL: '0' }, { ZiFuBL: 0, style: { zifei: '0' } }, { ZiFuBL: '1' }].map(isOrderedSelfPaid)
  ).toEqual([true, false, false])
})
