import Sortable from 'sortablejs'
import { h, ref, type Component } from 'vue'
import { expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import DragSort from './DragSort.vue'
import { putFingerOn, showPage } from '../testing'

test('rows dragged by their handle give their original positions in the new order, even with equal texts', async () => {
  const names = ['高血压病', '糖尿病', '高血压病', '高脂血症']
  const order = ref([0, 1, 2, 3])
  const row = ({ item }: { item: number }) =>
    h('div', { class: 'row' }, [names[item], h('i', { class: 'handle' }, '拖')])
  const shownNames = () =>
    [...document.querySelectorAll('.row')].map(({ firstChild }) => firstChild?.textContent)
  const list = () =>
    h(
      DragSort as Component,
      {
        modelValue: order.value,
        'onUpdate:modelValue': (newOrder: number[]) => (order.value = newOrder),
        handleSelector: '.handle'
      },
      { default: row }
    )
  showPage({ render: list })
  await expect.element(screen.getByText('拖').first()).toBeVisible()
  await expect.poll(() => Sortable.get(screen.getByRole('list').element() as HTMLElement)).toBeTruthy()

  const isMoving = () => document.getAnimations().some(({ playState }) => playState === 'running')
  const drag = async (position: number, distance: number) => {
    const { move, lift } = await putFingerOn(document.querySelectorAll('.handle')[position])
    for (let part = 1; part <= 8; part++) {
      await move(0, (distance * part) / 8)
      // The library looks every 50 ms what lies under the finger, and passes over rows that are moving.
      await new Promise(resolve => setTimeout(resolve, 60))
      await expect.poll(isMoving).toBe(false)
    }
    await lift()
  }
  await drag(2, -110)
  await expect.poll(() => order.value).toEqual([2, 0, 1, 3])
  await expect.poll(shownNames).toEqual(['高血压病', '高血压病', '糖尿病', '高脂血症'])
  await drag(0, 170)
  await expect.poll(() => order.value).toEqual([0, 1, 3, 2])
  await expect.poll(shownNames).toEqual(['高血压病', '糖尿病', '高脂血症', '高血压病'])
})
