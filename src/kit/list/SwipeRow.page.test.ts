import { h } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import SwipeRow from './SwipeRow.vue'
import { drag, putFingerOn, showPage } from '../testing'

const tapped = vi.fn()
const row = (name: string) =>
  h(
    SwipeRow,
    { key: name },
    {
      default: () => h('button', { class: 'row', onClick: () => tapped(name) }, name),
      actions: () => h('button', { class: 'red', onClick: () => tapped(`删除${name}`) }, '删除')
    }
  )
const buttonOf = (name: string) => screen.getByRole('button', { name, exact: true }).element()
const rowPositions = () =>
  [...document.querySelectorAll('.swipe-content')].map(content =>
    Math.round(content.getBoundingClientRect().left - content.parentElement!.getBoundingClientRect().left)
  )

beforeEach(async () => {
  tapped.mockClear()
  showPage({ render: () => [row('甲'), row('乙'), h('div', { style: 'height: 2000px' })] })
  await expect.element(screen.getByRole('button', { name: '甲' })).toBeVisible()
})

/** Resolves when the touch has been drawn and no row moves any more. */
async function untilSettled() {
  for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame)
  await expect.poll(() => document.querySelector('.settling')).toBeNull()
  await expect.poll(() => document.getAnimations()).toEqual([])
}

test.each([
  [-49, 0],
  [-50, -50],
  [-80, -50],
  [80, 0]
])('a drag of %i px leaves the row at %i', async (distance, place) => {
  await drag(buttonOf('甲'), distance)
  await untilSettled()
  expect(rowPositions()).toEqual([place, 0])
  expect(tapped).not.toHaveBeenCalled()
})

test('two wide buttons open as easily as a narrow one', async () => {
  const wideButtons = () => ['打开', '下载'].map(name => h('button', { class: 'wide' }, name))
  showPage({
    render: () =>
      h(SwipeRow, null, { default: () => h('button', { class: 'row' }, '丙'), actions: wideButtons })
  })
  await expect.element(screen.getByRole('button', { name: '丙' })).toBeVisible()
  await drag(buttonOf('丙'), -60)
  await untilSettled()
  expect(rowPositions()).toEqual([-160])
})

test('past the width of its buttons the row gives way like rubber', async () => {
  const { move, lift } = await putFingerOn(buttonOf('甲'))
  await move(-40)
  await move(-80)
  await expect.poll(rowPositions).toEqual([-55, 0])
  await lift()
})

test('touching another row closes the open one and does nothing else; then rows answer taps again', async () => {
  await drag(buttonOf('甲'), -60)
  await untilSettled()
  const { move, lift } = await putFingerOn(buttonOf('乙'))
  await move(-60)
  await lift()
  await untilSettled()
  expect(rowPositions()).toEqual([0, 0])

  await drag(buttonOf('甲'), -60)
  await untilSettled()
  await drag(buttonOf('乙'), 0)
  await untilSettled()
  expect(rowPositions()).toEqual([0, 0])
  expect(tapped).not.toHaveBeenCalled()
  await drag(buttonOf('乙'), 0)
  await expect.poll(() => tapped.mock.calls).toEqual([['乙']])
})

test('an open row shows its button, and a tap on the row itself only closes it', async () => {
  expect(screen.getByRole('button', { name: '删除' }).query()).toBeNull()
  await drag(buttonOf('甲'), -60)
  await untilSettled()
  await screen.getByRole('button', { name: '删除' }).click()
  expect(tapped.mock.calls).toEqual([['删除甲']])
  await drag(buttonOf('甲'), 0)
  await untilSettled()
  expect(rowPositions()).toEqual([0, 0])
  expect(tapped).toHaveBeenCalledTimes(1)
})

test('a drag that begins upwards scrolls the page and moves no row', async () => {
  const { move, lift } = await putFingerOn(buttonOf('乙'))
  for (const distance of [20, 40, 60]) await move(-distance / 2, -distance)
  await move(-100, -60)
  await lift()
  await untilSettled()
  expect(document.querySelector('.page')!.scrollTop).toBeGreaterThan(20)
  expect(rowPositions()).toEqual([0, 0])
})
