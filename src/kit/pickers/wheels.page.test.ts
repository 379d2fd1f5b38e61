import { h, ref } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answerNext } from '@/shell/testAnswers'
import { finger, showPage } from '../testing'
import { pickDate, pickTime } from './askTime'
import Wheel from './Wheel.vue'

const button = (name: string) => screen.getByRole('button', { name, exact: true })
const values = ref(['1', '0'])
const numbers = ['0', '1', '2', '3', '4', '5', '6']
const columns = [
  { tag: '男', values: numbers },
  { tag: '女', values: numbers }
]

beforeEach(async () => {
  values.value = ['1', '0']
  showPage({
    render: () => [
      h(Wheel, {
        columns,
        modelValue: values.value,
        'onUpdate:modelValue': (now: string[]) => (values.value = now)
      }),
      h('button', '下一步')
    ]
  })
  await expect.element(button('下一步')).toBeVisible()
})

test('a wheel still turning counts when the next button is tapped, and it ends at its last value', async () => {
  const { move, lift } = await finger(document.querySelectorAll('.van-picker-column')[1])
  for (const way of [-150, -300]) await move(0, way)
  await lift()
  expect(values.value).toEqual(['1', '0'])
  await button('下一步').click()
  expect(values.value).toEqual(['1', '6'])
})

test('a day and a time are answered in two digits, and a cancel answers nothing', async () => {
  const day = pickDate({ title: '选择会议日期', preset: '2024-02-29' })
  await button('28日').click()
  await button('确定').click()
  expect(await day).toBe('2024-02-28')

  const timed = pickDate({ preset: '2024-01-31 00:00:00' })
  await button('确定').click()
  expect(await timed).toBe('2024-01-31')

  const time = pickTime({ preset: '08:05' })
  await button('确定').click()
  expect(await time).toBe('08:05')

  const none = pickTime()
  await button('取消').click()
  expect(await none).toBeUndefined()
})

test('a test can answer in advance', async () => {
  answerNext('date', '2024-05-06')
  answerNext('date', undefined)
  expect(await pickDate()).toBe('2024-05-06')
  expect(await pickDate()).toBeUndefined()
})
