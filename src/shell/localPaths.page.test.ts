import { expect, test } from 'vitest'
import { openApp } from './testing'

const squareSvg = '<svg xmlns="http://www.w3.org/2000/svg" width="7" height="7"/>'
const picture = new Blob([squareSvg], { type: 'image/svg+xml' })

async function draw(appWindow: Window, source: string) {
  const image = appWindow.document.createElement('img')
  appWindow.document.body.append(image)
  image.src = source
  await expect.poll(() => image.naturalWidth).toBe(7)
}

test('a downloaded picture is drawn after a reload', async () => {
  const { cachePicture, reload, window } = await openApp('pictures')
  const localPath = (await cachePicture(URL.createObjectURL(picture)))!
  expect(localPath).not.toMatch(/http|,/)
  await reload()
  await draw(window, localPath)
})

test('the service worker serves files whole and in parts, and lets no HTML file run scripts', async () => {
  const { files } = await openApp('parts')
  await files.write('a,b/声音.html', new Blob(['0123456789'], { type: 'text/html' }))
  await navigator.serviceWorker.ready
  await expect.poll(() => navigator.serviceWorker.controller).toBeTruthy()
  const localPath = files.toLocalPath('a,b/声音.html')
  const answer = await fetch(localPath)
  expect([await answer.text(), answer.headers.get('content-security-policy')]).toEqual([
    '0123456789',
    'sandbox'
  ])
  const partialAnswer = await fetch(localPath, { headers: { range: 'bytes=2-4' } })
  expect([
    partialAnswer.status,
    await partialAnswer.text(),
    partialAnswer.headers.get('content-range')
  ]).toEqual([206, '234', 'bytes 2-4/10'])
  expect((await fetch(files.toLocalPath('gone.png'))).status).toBe(404)
})

test('without a worker the page draws the picture itself', async () => {
  // A worker can't reach files that are only in memory.
  const { files, window } = await openApp('memory', { indexedDB: undefined })
  await files.write('image/头像.svg', picture)
  await draw(window, files.toLocalPath('image/头像.svg'))
})
