import { h } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import SwipeRow from './SwipeRow.vue'
import { drag, finger, showPage } from '../testing'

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
const shown = (name: string) => screen.getByRole('button', { name, exact: true }).element()
const places = () =>
  [...document.querySelectorAll('.swipe-content')].map(content =>
    Math.round(content.getBoundingClientRect().left - content.parentElement!.getBoundingClientRect().left)
  )

beforeEach(async () => {
  tapped.mockClear()
  showPage({ render: () => [row('甲'), row('乙'), h('div', { style: 'height: 2000px' })] })
  await expect.element(screen.getByRole('button', { name: '甲' })).toBeVisible()
})

/** Resolves when the touch has been drawn and no row moves any more. */
async function settled() {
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
  await drag(shown('甲'), distance)
  await settled()
  expect(places()).toEqual([place, 0])
  expect(tapped).not.toHaveBeenCalled()
})

test('two wide buttons open as easily as a narrow one', async () => {
  const wide = () => ['打开', '下载'].map(name => h('button', { class: 'wide' }, name))
  showPage({
    render: () => h(SwipeRow, null, { default: () => h('button', { class: 'row' }, '丙'), actions: wide })
  })
  await expect.element(screen.getByRole('button', { name: '丙' })).toBeVisible()
  await drag(shown('丙'), -60)
  await settled()
  expect(places()).toEqual([-160])
})

test('past the width of its buttons the row gives way like rubber', async () => {
  const { move, lift } = await finger(shown('甲'))
  await move(-40)
  await move(-80)
  await expect.poll(places).toEqual([-55, 0])
  await lift()
})

test('touching another row closes the open one and does nothing else; then rows answer taps again', async () => {
  await drag(shown('甲'), -60)
  await settled()
  const { move, lift } = await finger(shown('乙'))
  await move(-60)
  await lift()
  await settled()
  expect(places()).toEqual([0, 0])

  await drag(shown('甲'), -60)
  await settled()
  await drag(shown('乙'), 0)
  await settled()
  expect(places()).toEqual([0, 0])
  expect(tapped).not.toHaveBeenCalled()
  await drag(shown('乙'), 0)
  await expect.poll(() => tapped.mock.calls).toEqual([['乙']])
})

test('an open row shows its button, and a tap on the row itself only closes it', async () => {
  expect(screen.getByRole('button', { name: '删除' }).query()).toBeNull()
  await drag(shown('甲'), -60)
  await settled()
  await screen.getByRole('button', { name: '删除' }).click()
  expect(tapped.mock.calls).toEqual([['删除甲']])
  await drag(shown('甲'), 0)
  await settled()
  expect(places()).toEqual([0, 0])
  expect(tapped).toHaveBeenCalledTimes(1)
})

test('a drag that begins upwards scrolls the page and moves no row', async () => {
  const { move, lift } = await finger(shown('乙'))
  for (const way of [20, 40, 60]) await move(-way / 2, -way)
  await move(-100, -60)
  await lift()
  await settled()
  expect(document.querySelector('.page')!.scrollTop).toBeGreaterThan(20)
  expect(places()).toEqual([0, 0])
})
