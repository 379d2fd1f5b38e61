import { expect, test } from 'vitest'
import { putFingerOn } from '@/kit/testing'
import { appService } from '@/script/api'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'
import { accounts, startApp } from '../../../test/app'
import { answerMessage, button } from '../../../test/screen'

const { hospital, signIn, open } = await startApp()
await import('sortablejs')
const moduleNamesIn = (area: string) =>
  [...document.querySelectorAll(`${area} .module-name`)].map(tile => tile.textContent)

test('eleven modules at most, in the order they are dragged to', async () => {
  await signIn(accounts.wardDoctor)
  open('html/Main_frm2')
  await expect.poll(() => moduleNamesIn('.home-modules').at(-1)).toBe('全部')
  openWindow({ page: 'html/My/DeskTopDefine_win', animation: 'none' })

  await button('电子开单').click()
  await answerMessage('首页最多显示11个模块!')
  const previousNames = moduleNamesIn('.desk-top')
  await button(`移除${previousNames[0]}`).click()
  await button('电子开单').click()
  await expect.poll(() => moduleNamesIn('.desk-top')).toEqual([...previousNames.slice(1), '电子开单'])

  const [firstTile, lastTile] = [0, -1].map(index =>
    [...document.querySelectorAll('.desk-top .module')].at(index)!
  )
  const lastRect = lastTile!.getBoundingClientRect()
  const firstRect = firstTile!.getBoundingClientRect()
  const { move, lift } = await putFingerOn(lastTile!)
  // A tile only moves after a first short move.
  await move(-20)
  await expect.poll(() => document.querySelector('.sortable-fallback')).not.toBeNull()
  await move(firstRect.left - lastRect.left, firstRect.top - lastRect.top)
  // The other tiles make room before the finger is lifted.
  await expect.poll(() => moduleNamesIn('.desk-top')[0]).toBe('电子开单')
  await lift()
  const expectedNames = ['电子开单', ...previousNames.slice(1)]
  await expect.poll(() => moduleNamesIn('.desk-top')).toEqual(expectedNames)

  await button('保存').click()
  await button('确定').click()
  expect((await hospital.calls('SaveMoKuaiDZ')).at(-1)?.MoKuaiBM).toMatch(/^N44,/)
  await button('返回').click()
  await expect.poll(() => moduleNamesIn('.home-modules')).toEqual([...expectedNames, '全部'])
})

test('the saved choice loads if the home page has failed, and can be changed after a new sign-in', async () => {
  await signIn(accounts.wardDoctor)
  await appService.post('SaveMoKuaiDZ', { MoKuaiBM: 'N01,N02' })
  storage.remove('MoKuaiQXList')
  storage.remove('modulelist')
  open('html/My/DeskTopDefine_win')
  await expect.poll(() => moduleNamesIn('.desk-top')).toEqual(['医学资讯', '院内资讯'])
  await button('电子开单').click()
  // The home page also removes this key when it reloads.
  storage.remove('modulelist')
  await button('MDT会诊').click()
  await expect.poll(() => moduleNamesIn('.desk-top')).toEqual(['医学资讯', '院内资讯', '电子开单', 'MDT会诊'])
})

test('leaving with an unsaved choice asks first', async () => {
  await signIn(accounts.wardDoctor)
  open('html/My/DeskTopDefine_win')
  await button('移除医学资讯').click()
  await button('返回').click()
  await answerMessage('首页模块尚未保存，确定要返回吗？')
})
