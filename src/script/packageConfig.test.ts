import { expect, test, vi } from 'vitest'
import { loadPackageTexts } from '@/shell/files'
import { readPackageConfig } from './packageConfig'

test.each([
  ['{"HospitalID": "0020"}', { HospitalID: '0020' }],
  ['{"HospitalID": 0020}', {}]
])('a config.txt with %s is read as %j', async (text, config) => {
  vi.stubGlobal('fetch', async () => new Response(text))
  await loadPackageTexts()
  expect(readPackageConfig()).toEqual(config)
})
