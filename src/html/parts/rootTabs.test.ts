import { expect, test } from 'vitest'
import { rootTabsOf } from './rootTabs'

test.each([
  ['0009', false, false, '首页 患者 联系人 我的'],
  ['0009', false, true, '首页 联系人 我的'],
  ['0009', true, false, '首页 我的'],
  ['7003', false, false, '患者 我的'],
  ['7003', false, true, '联系人'],
  ['7003', true, false, '我的']
])('hospital %s, community %s, without patients %s: %s', (hospitalId, isCommunity, hidesPatients, titles) => {
  const tabs = rootTabsOf({ hospitalId, isCommunity, hidesPatients })
  expect(tabs.map(tab => tab.title).join(' ')).toBe(titles)
})
