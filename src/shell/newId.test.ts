import { expect, test } from 'vitest'
import { newId } from './newId'

test('an id is a random UUID without its dashes', () => {
  const ids = Array.from({ length: 100 }, newId)
  expect(ids.filter(id => !/^[\da-f]{12}4[\da-f]{3}[89ab][\da-f]{15}$/.test(id))).toEqual([])
})
