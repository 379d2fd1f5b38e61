import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { accounts, startApp } from '../../../test/app'

const { hospital, signIn, open } = await startApp()
await signIn(accounts.wardDoctor)

const button = (name: string) => screen.getByRole('button', { name, exact: true }).last()
const sees = (text: string) => expect.element(screen.getByText(text).last()).toBeVisible()
const type = (label: string, text: string) => screen.getByPlaceholder(label).fill(text)
const shows = (text: string) => expect.poll(() => document.querySelector('output')?.textContent).toBe(text)

test('a result stays after a failed check, marked as old, and never stands under another calculator', async () => {
  open('html/YxTools/ToolsMain')
  await button('基础能耗（BEE）').click()
  await type('身高', '170')
  await type('体重', '65')
  await type('年龄', '40')
  await screen.getByLabelText('女').click()
  await button('确 定').click()
  await shows('1404.1830')
  await type('体重', '')
  await button('确 定').click()
  await sees('请填写体重。')
  await sees('上次结果')
  await shows('1404.1830')

  await button('返回').click()
  await type('关键字搜索', '呼吸商')
  await button('呼吸商').click()
  await shows('')
  await type('二氧化碳生产量', '200')
  await type('氧气消耗量', '250')
  await button('确 定').click()
  await shows('0.80')
  await type('氧气消耗量', '0')
  await button('确 定').click()
  await sees('无法计算')
  await shows('')
})

test('only the result code 1 makes a favourite; the favourites follow what was changed above them', async () => {
  open('html/YxTools/ToolsMain')
  await button('血容量').click()
  await hospital.answer('SaveYiXueGJSC', null)
  await button('收藏').click()
  await sees('收藏失败')
  await button('收藏').click()
  await expect.element(button('取消收藏')).toBeVisible()
  await button('返回').click()

  await screen.getByRole('tab', { name: '我的收藏' }).click()
  const favourite = screen.getByRole('listitem').getByRole('button', { name: '血容量' })
  await favourite.click()
  await button('取消收藏').click()
  await sees('取消收藏成功！')
  await button('返回').click()
  await expect.poll(() => document.querySelectorAll('[role=listitem]').length).toBe(0)
})
