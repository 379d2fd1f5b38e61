import { beforeEach, expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { putFingerOn } from '@/kit/testing'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { windows } from '@/shell/windows'
import { accounts, startApp } from '../../../../test/app'
import { button, pressBack } from '../../../../test/screen'

const { signIn, signInByHand, open, start } = await startApp()
await signIn(accounts.wardDoctor)

/** SHA-1 of "123654" */
const digest = 'b2ee60370ad57d9bc3877e9024c507ab99303a64'
const showsTip = (text: string) => expect.element(screen.getByRole('status')).toHaveTextContent(text)
const windowNames = () => windows.map(window => window.name)

/** Draws with a finger: "123654" goes along the first row and back along the second. */
async function draw(points: string) {
  const grid = screen.getByLabelText('手势密码绘制区')
  await expect.element(grid).toBeVisible()
  await Promise.allSettled(document.getAnimations().map(({ finished }) => finished))
  const circles = grid.element().children
  const [firstCircle, ...otherCircles] = [...points].map(pointNumber => circles[Number(pointNumber) - 1])
  const firstRect = firstCircle.getBoundingClientRect()
  const { move, lift } = await putFingerOn(firstCircle)
  for (const circle of otherCircles) {
    const { x, y } = circle.getBoundingClientRect()
    await move(x - firstRect.x, y - firstRect.y)
  }
  await lift()
}

beforeEach(() => preferences.remove('PatternLock'))

test('a lock is set by two equal drawings, changed, and turned off with the current pattern', async () => {
  open('html/More/PatternLockContainer')
  await button('开').click()
  await showsTip('请绘制手势密码')
  await draw('12365')
  await showsTip('手势密码不能小于6位。')
  await draw('123654')
  await showsTip('请再次绘制手势密码。')
  await draw('147852')
  await showsTip('与上一次绘制不一致，请重新绘制。')
  await draw('123654')
  await expect.poll(windowNames).toEqual(['root', 'PatternLockContainer'])
  expect(preferences.get('PatternLock')).toBe(digest)

  await button('修改手势密码').click()
  await draw('147852')
  await showsTip('原手势密码错误。')
  await draw('123654')
  await showsTip('请绘制新手势密码。')
  await draw('147852')
  await draw('147852')
  await expect.poll(windowNames).toEqual(['root', 'PatternLockContainer'])

  await button('关').click()
  await draw('123654')
  await showsTip('原手势密码错误。')
  await draw('147852')
  await expect.element(button('修改手势密码')).not.toBeInTheDocument()
  expect(preferences.get('PatternLock')).toBe('')
  await expect.element(button('关')).toHaveAttribute('aria-pressed', 'true')
})

test('the lock screen opens with the right pattern, after any number of tries', async () => {
  preferences.set('PatternLock', digest)
  open('html/More/PatternLock')
  await expect.element(screen.getByText(accounts.wardDoctor)).toBeVisible()
  await draw('147852')
  await expect.element(screen.getByText('手势密码错误。')).toBeVisible()
  await pressBack()
  // Even a fast finger touches the points 2 and 5 on its way.
  await draw('1364')
  await expect.poll(windowNames).toEqual(['root'])
})

test('the lock shows at every start, until a new sign-in removes a forgotten pattern', async () => {
  preferences.set('PatternLock', digest)
  storage.set('LoginedAppVersion', system.appVersion)
  start()
  await expect.poll(windowNames).toEqual(['root', 'PatternLock'])
  await pressBack()
  await button('忘记手势密码').click()
  await button('重新登录').click()
  await expect.poll(windowNames).toEqual(['root', 'Login_win'])
  expect(preferences.get('PatternLock')).toBe(digest)

  await signInByHand(accounts.wardDoctor)
  await expect.poll(windowNames).toEqual(['root'])
  await expect.poll(() => preferences.get('PatternLock')).toBeFalsy()
})
