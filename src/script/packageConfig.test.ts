import { expect, test, vi } from 'vitest'
import { loadPackage } from '@/shell/files'
import { packageConfig } from './packageConfig'

test.each([
  ['{"HospitalID": "0020"}', { HospitalID: '0020' }],
  ['{"HospitalID": 0020}', {}]
])('a config.txt with %s is read as %j', async (text, config) => {
  vi.stubGlobal('fetch', async () => new Response(text))
  await loadPackage()
  expect(packageConfig()).toEqual(config)
})
