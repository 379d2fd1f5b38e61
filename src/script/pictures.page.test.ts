import { expect, test } from 'vitest'
import { setSrc } from './pictures'

const missingPicture = `${location.origin}/hospital/main/files/nobody.png`

test.each([
  ['who has none', null, null],
  ['whose picture the app may not read', missingPicture, missingPicture]
])("a row that now shows somebody %s drops the former person's picture", async (_, next, shown) => {
  const image = new Image()
  await setSrc(image, '/icon-192.png')
  expect(image.getAttribute('src')).toBe('/icon-192.png')

  const changed = setSrc(image, next)
  expect(image.getAttribute('src')).toBeNull()
  await changed
  expect(image.getAttribute('src')).toBe(shown)
})

test('a late picture does not replace that of the next person', async () => {
  const image = new Image()
  await Promise.all([setSrc(image, `${location.origin}/icon-512.png`), setSrc(image, '/icon-192.png')])
  expect(image.getAttribute('src')).toBe('/icon-192.png')
})
