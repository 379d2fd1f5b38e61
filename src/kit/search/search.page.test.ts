import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { cdp, page as screen, userEvent } from 'vitest/browser'
import { files } from '@/shell/files'
import { accounts, startApp } from '../../../test/app'
import { tap } from '../../../test/screen'
import { showPage } from '../testing'
import SearchBar from './SearchBar.vue'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.clinicDoctor)
// Stops the clock, so that no cached catalogue expires.
vi.setSystemTime(new Date())

const openSearch = () => open('html/YiDongZj/ydzj_A_ZhenDuanMCBJContainer', { mess: '0' })
const field = screen.getByRole('textbox')
const sentKeywords = async () => (await hospital.calls('GetZhenDuan')).map(call => call.GuanJianZi)

test('the answer to one keyword is shown but never kept as the catalogue', async () => {
  await hospital.answer('GetZhenDuan', [])
  openSearch()
  await expect.element(field).toHaveFocus()
  await field.fill('g x y')
  await expect.element(screen.getByText('高血压')).toBeVisible()

  openSearch()
  await field.fill('sz')
  await expect.element(screen.getByText('湿疹')).toBeVisible()
  await expect.poll(() => files.exists('EmailAttachment/interface_GetZhenDuan_0_0020.txt')).toBe(true)
  openSearch()
  await field.fill('tf')
  await expect.element(screen.getByText('痛风')).toBeVisible()
  expect(await sentKeywords()).toEqual(['', 'GXY', ''])
})

test('a text typed while the catalogue loads is searched afterwards', async () => {
  await hospital.hold('GetZhenDuan', 1)
  open('html/YiDongZj/ydzj_A_ZhenDuanMCBJContainer', { mess: '1' })
  await field.fill('gm')
  await hospital.release('GetZhenDuan', 0)
  await expect.element(screen.getByText('感冒')).toBeVisible()
})

test('letters that a Chinese keyboard still underlines find a code, also when the field is left then', async () => {
  openSearch()
  await expect.element(field).toHaveFocus()
  const compose = (text: string) =>
    cdp().send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length })
  await compose("s'z")
  await expect.element(screen.getByText('湿疹')).toBeVisible()
  await compose("g'x y")
  ;(field.element() as HTMLElement).blur()
  await expect.element(screen.getByText('高血压')).toBeVisible()
  await field.click()
  await userEvent.keyboard('{End}{Backspace}')
  await expect.element(screen.getByText('支气管哮喘')).toBeVisible()
})

test('a field that is emptied ends its search, by the keyboard as by the icon, and a blank counts as empty', async () => {
  const onSearch = vi.fn()
  showPage(defineComponent(() => () => h(SearchBar, { placeholder: '姓名', onSearch })))
  await field.fill('王')
  await tap('搜索')
  await field.fill('')
  await expect.poll(() => onSearch.mock.calls).toEqual([['王'], ['']])
  await field.fill('李')
  await tap('搜索', '清除')
  await expect.poll(() => onSearch.mock.calls.slice(2)).toEqual([['李'], ['']])
  await field.fill(' 周 ')
  await tap('搜索')
  await field.fill(' ')
  await expect.poll(() => onSearch.mock.calls.slice(4)).toEqual([['周'], ['']])
})
