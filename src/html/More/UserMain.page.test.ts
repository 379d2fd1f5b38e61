import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { page as screen } from 'vitest/browser'
import { storage } from '@/shell/storage'
import { accounts, startApp } from '../../../test/app'
import { button } from '../../../test/screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

const getSavedChanges = () => hospital.calls('UpdateYongHuXX')
const goBack = () => button('返回').last().click()

const field = (label: string) => screen.getByLabelText(label).last()

async function typeAndLeave(label: string, text: string) {
  // Typed by script, because the field 年龄 is hidden.
  const input = field(label).element() as HTMLInputElement
  input.value = text
  input.dispatchEvent(new Event('input'))
  await nextTick()
  input.dispatchEvent(new Event('blur'))
}

test('the user page reloads only after a change', async () => {
  const countRequests = async () => (await hospital.calls('GetYongHuXX')).length
  open('html/More/UserMainContainer')
  await expect.element(screen.getByText('138****1111')).toBeVisible()
  await expect.poll(countRequests).toBe(1)

  await button('个人信息').click()
  await screen.getByRole('button', { name: '性别' }).click()
  await button('取消修改').click()
  await goBack()
  await expect.element(field('昵称')).not.toBeInTheDocument()
  expect(await countRequests()).toBe(1)

  await button('个人信息').click()
  await field('昵称').fill('青禾')
  await goBack()
  await expect.poll(countRequests).toBe(2)
  await button('个人信息').click()
  await expect.element(field('昵称')).toHaveValue('青禾')
})

test.each<[label: string, key: 'NiCheng' | 'NianLing', good: string, wrong: string]>([
  ['昵称', 'NiCheng', '一二三四五六七八', '一二三四五六七八九'],
  ['年龄', 'NianLing', '100', '1000'],
  ['年龄', 'NianLing', '35', '3.5']
])('%s: %s %s is saved, %s is refused', async (label, key, validText, invalidText) => {
  open('html/More/UserMessSetContainer', { 用户信息: {} })
  await expect.element(field('昵称')).toBeVisible()
  await typeAndLeave(label, validText)
  await expect.poll(() => storage.get(key)).toBe(validText)
  const previousChanges = await getSavedChanges()
  expect(previousChanges.at(-1)).toEqual({ [key]: validText })

  await typeAndLeave(label, invalidText)
  await expect.element(screen.getByText(/^输入的..不正确！$/)).toBeVisible()
  await button('确定').click()
  await expect.element(field(label)).toHaveValue(validText)
  await typeAndLeave(label, validText)
  expect(await getSavedChanges()).toEqual(previousChanges)
})

test('the list of points shows the year only where it changes', async () => {
  open('html/More/JifenContainer')
  await expect.element(screen.getByRole('listitem').first()).toBeVisible()
  const yearElements = [...document.querySelectorAll('.points-list b')].filter(
    year => getComputedStyle(year).visibility === 'visible'
  )
  const yearTexts = yearElements.map(year => year.textContent)
  expect(yearTexts.length).toBeGreaterThan(1)
  expect(new Set(yearTexts).size).toBe(yearTexts.length)
})
