import { expect, test } from 'vitest'
import { answerRequest } from './answerRequest'
import { hospitalNamed } from './hospital'

const requestFile = (path: string) => answerRequest(new Request(`http://127.0.0.1/hospital/files/${path}`))

test('an uploaded file can be opened, and no script in it can act as the app', async () => {
  const path = await hospitalNamed('files').storeFile(
    new File(['<b>心电图</b>'], '复查 1%.html', { type: 'text/html' })
  )
  const response = await requestFile(path)
  expect(await response.text()).toBe('<b>心电图</b>')
  expect(response.headers.get('content-security-policy')).toBe('sandbox')
})

test.each(['files/..%2f..%2fpackage.json', 'files/%2e%2e%5cpackage.json', 'files/%2Fetc%2Fpasswd', 'files/'])(
  'nothing outside the sample files is read: %s',
  async path => expect((await requestFile(path)).status).toBe(404)
)
