import { expect, test } from 'vitest'
import { storage } from '@/shell/storage'
import { startApp } from '../../test/app'

test('the app signs in at a hospital that encrypts fields', async () => {
  const { signIn } = await startApp()
  await signIn('13800007003')
  expect(storage.get('ShouJiHao')).toBe('13800007003')
  expect(storage.get('ZhiGongID')).toMatch(/^\d{4}$/)
})
