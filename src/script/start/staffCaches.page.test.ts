import { expect, test } from 'vitest'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { accounts, startApp } from '../../../test/app'
import { staffDirectory } from '../directory'
import { getAddedDate } from '../dates'
import { init_GetTongXunLu, init_GetYongHuKS } from './staffCaches'

const { hospital, signIn } = await startApp()

test('departments and directory are renewed once a day, and stay when they cannot be', async () => {
  await signIn(accounts.wardDoctor)
  const startNextDay = async () => {
    for (const key of ['YongHuKSDay', 'ContactsDay'] as const) storage.set(key, getAddedDate(-1))
    await Promise.all([init_GetYongHuKS(), init_GetTongXunLu()])
  }
  await startNextDay()
  const [departments, people] = [preferences.get('UserDeptList'), staffDirectory()]
  expect(people.length).toBeGreaterThan(0)
  for (const content of [null, []]) {
    await hospital.answer('GetYongHuKS', content)
    await hospital.answer('GetTongXunLu', content)
    await startNextDay()
    expect([preferences.get('UserDeptList'), staffDirectory()]).toEqual([departments, people])
  }

  await hospital.answer('GetYongHuKS', [{ KeShiID: '9', KeShiMC: '新病区' }])
  await hospital.answer('GetTongXunLu', [{ XingMing: '新同事' }])
  await startNextDay()
  expect([preferences.get('UserDeptList'), staffDirectory()[0].XingMing]).toEqual([
    '[{"KeShiID":"9","KeShiMC":"新病区"}]',
    '新同事'
  ])
  const requestCount = (await hospital.calls('GetYongHuKS')).length
  await init_GetYongHuKS()
  expect(await hospital.calls('GetYongHuKS')).toHaveLength(requestCount)
})
