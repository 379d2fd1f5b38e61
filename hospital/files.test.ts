import { expect, test } from 'vitest'
import { answer } from './answer'
import { hospitalNamed } from './hospital'

const get = (path: string) => answer(new Request(`http://127.0.0.1/hospital/files/${path}`))

test('an uploaded file can be opened, and no script in it can act as the app', async () => {
  const path = await hospitalNamed('files').keep(
    new File(['<b>心电图</b>'], '复查 1%.html', { type: 'text/html' })
  )
  const file = await get(path)
  expect(await file.text()).toBe('<b>心电图</b>')
  expect(file.headers.get('content-security-policy')).toBe('sandbox')
})

test.each(['files/..%2f..%2fpackage.json', 'files/%2e%2e%5cpackage.json', 'files/%2Fetc%2Fpasswd', 'files/'])(
  'nothing outside the sample files is read: %s',
  async path => expect((await get(path)).status).toBe(404)
)
