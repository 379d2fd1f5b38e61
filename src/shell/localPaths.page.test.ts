import { expect, test } from 'vitest'
import { openApp } from './testing'

const square = '<svg xmlns="http://www.w3.org/2000/svg" width="7" height="7"/>'
const picture = new Blob([square], { type: 'image/svg+xml' })

async function draw(page: Window, source: string) {
  const image = page.document.createElement('img')
  page.document.body.append(image)
  image.src = source
  await expect.poll(() => image.naturalWidth).toBe(7)
}

test('a downloaded picture is drawn after a reload', async () => {
  const { cachedPicture, reload, window } = await openApp('pictures')
  const local = (await cachedPicture(URL.createObjectURL(picture)))!
  expect(local).not.toMatch(/http|,/)
  await reload()
  await draw(window, local)
})

test('the service worker serves files whole and in parts, and lets no HTML file run scripts', async () => {
  const { files } = await openApp('parts')
  await files.write('a,b/声音.html', new Blob(['0123456789'], { type: 'text/html' }))
  await navigator.serviceWorker.ready
  await expect.poll(() => navigator.serviceWorker.controller).toBeTruthy()
  const local = files.localPath('a,b/声音.html')
  const answer = await fetch(local)
  expect([await answer.text(), answer.headers.get('content-security-policy')]).toEqual([
    '0123456789',
    'sandbox'
  ])
  const part = await fetch(local, { headers: { range: 'bytes=2-4' } })
  expect([part.status, await part.text(), part.headers.get('content-range')]).toEqual([
    206,
    '234',
    'bytes 2-4/10'
  ])
  expect((await fetch(files.localPath('gone.png'))).status).toBe(404)
})

test('without a worker the page draws the picture itself', async () => {
  // A worker can't reach files that are only in memory.
  const { files, window } = await openApp('memory', { indexedDB: undefined })
  await files.write('image/头像.svg', picture)
  await draw(window, files.localPath('image/头像.svg'))
})
