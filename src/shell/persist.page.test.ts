import { expect, test } from 'vitest'

type Shell = typeof import('./persist') &
  typeof import('./storage') &
  typeof import('./preferences') &
  typeof import('./files') &
  typeof import('./sql')

/** A page of its own that a test can reload. */
async function openApp(space: string) {
  const frame = document.createElement('iframe')
  const started = () =>
    new Promise<Shell>((resolve, reject) => {
      setTimeout(() => reject(new Error('not started')), 5000)
      frame.addEventListener('shell', () => resolve((frame.contentWindow as any).shell), { once: true })
    })
  frame.srcdoc = `<script type="module">
    const load = name => import('/src/shell/' + name + '.ts')
    const parts = await Promise.all(['persist', 'storage', 'preferences', 'files', 'sql'].map(load))
    window.shell = Object.assign({}, ...parts)
    await shell.loadShell({ space: '${space}' })
    frameElement.dispatchEvent(new Event('shell'))
  </script>`
  const first = started()
  document.body.append(frame)
  return {
    shell: await first,
    /** Leaves at once, as a user's reload would. */
    reload() {
      const next = started()
      frame.contentWindow!.location.reload()
      return next
    }
  }
}

test('a reload right after a write keeps every kind of value', async () => {
  const app = await openApp('reload')
  const list = Array.from({ length: 3000 }, (_, i) => ({
    BingRenID: i,
    XingMing: `病人${i}`,
    ZhenDuan: '肺部感染'.repeat(8)
  }))
  const values = { dangQianKsMC: '心内科', dangQianKsMc: '', number: 0, no: false, none: null, list }
  app.shell.storage.set('gone', 1)
  for (const [key, value] of Object.entries(values)) app.shell.storage.set(key, value)
  app.shell.storage.remove('gone')
  app.shell.preferences.set('PatternLock', '1235')

  const { storage, preferences } = await app.reload()
  expect(storage.keys().sort()).toEqual(Object.keys(values).sort())
  for (const [key, value] of Object.entries(values)) expect(storage.get(key)).toEqual(value)
  expect(preferences.get('PatternLock')).toBe('1235')
})

test('drawable', async () => {
  const app = await openApp('pictures')
  const canvas = document.createElement('canvas')
  canvas.width = 3
  const blob = await new Promise<Blob>(r => canvas.toBlob(b => r(b!)))
  expect(await app.shell.files.write('image/http,头像.png', blob)).toBe(true)
  const local = app.shell.files.localPath('image/http,头像.png')
  console.log(local)
  const { files } = await app.reload()
  console.log(files.fromLocalPath(local), files.exists('image'), navigator.serviceWorker.controller?.state)
  await new Promise(r => setTimeout(r, 1000))
  console.log(files.fromLocalPath(local), files.exists('image'), navigator.serviceWorker.controller?.state)
  const image = new Image()
  const done = new Promise(r => {
    image.onload = () => r(image.width)
    image.onerror = () => r('error')
  })
  image.src = local
  console.log(await done)
  const t = await fetch(local, { headers: { Range: 'bytes=1-3' } })
  console.log(t.status, await t.text(), [...t.headers])
})
