import { expect, test } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { accounts, startApp } from '../../../test/app'
import { rows } from '../../../test/lists'
import { button, flashes, shows, tab, tap } from '../../../test/screen'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

const type = (label: string, text: string) => screen.getByPlaceholder(label).fill(text)
const expectResult = (text: string) =>
  expect.poll(() => document.querySelector('output')?.textContent).toBe(text)

test('a result stays after a failed check, marked as old, and never stands under another calculator', async () => {
  open('html/YxTools/ToolsMain')
  await tap('基础能耗（BEE）')
  await type('身高', '170')
  await type('体重', '65')
  await type('年龄', '40')
  await screen.getByLabelText('女').click()
  await tap('确 定')
  await expectResult('1404.1830')
  await type('体重', '')
  await tap('确 定')
  await flashes('请填写体重。')
  await shows('上次结果')
  await expectResult('1404.1830')

  await tap('返回')
  await type('关键字搜索', '呼吸商')
  await tap('呼吸商')
  await expectResult('')
  await type('二氧化碳生产量', '200')
  await type('氧气消耗量', '250')
  await userEvent.keyboard('{Enter}')
  await expectResult('0.80')
  await expect.element(screen.getByPlaceholder('氧气消耗量')).not.toHaveFocus()
  await type('氧气消耗量', '0')
  await tap('确 定')
  await flashes('无法计算')
  await expectResult('')
})

test('only the result code 1 makes a favourite; the list of favourites reloads when it shows again', async () => {
  open('html/YxTools/ToolsMain')
  await tap('血容量')
  await hospital.answer('SaveYiXueGJSC', null)
  await tap('收藏')
  await flashes('收藏失败')
  await tap('收藏')
  await expect.element(button('取消收藏')).toBeVisible()
  await tap('返回')

  await tab('我的收藏').click()
  const favourite = screen.getByRole('listitem').getByRole('button', { name: '血容量' })
  await favourite.click()
  await tap('取消收藏')
  await flashes('取消收藏成功！')
  await tap('返回')
  await expect.poll(rows).toEqual([])
})
