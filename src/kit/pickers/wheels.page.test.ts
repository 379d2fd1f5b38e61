import { h, ref } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { page as screen } from 'vitest/browser'
import { answerNext } from '@/shell/testAnswers'
import { putFingerOn, showPage } from '../testing'
import { askDate, askTimeOfDay } from './askTime'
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
        'onUpdate:modelValue': (newValues: string[]) => (values.value = newValues)
      }),
      h('button', '下一步')
    ]
  })
  await expect.element(button('下一步')).toBeVisible()
})

test('a wheel still turning counts when the next button is tapped, and it ends at its last value', async () => {
  const { move, lift } = await putFingerOn(document.querySelectorAll('.van-picker-column')[1])
  for (const distance of [-150, -300]) await move(0, distance)
  await lift()
  expect(values.value).toEqual(['1', '0'])
  await button('下一步').click()
  expect(values.value).toEqual(['1', '6'])
})

test('a day and a time are answered in two digits, and a cancel answers nothing', async () => {
  const day = askDate({ title: '选择会议日期', preset: '2024-02-29' })
  await button('28日').click()
  await button('确定').click()
  expect(await day).toBe('2024-02-28')

  const dayOfTime = askDate({ preset: '2024-01-31 00:00:00' })
  await button('确定').click()
  expect(await dayOfTime).toBe('2024-01-31')

  const time = askTimeOfDay({ preset: '08:05' })
  await button('确定').click()
  expect(await time).toBe('08:05')

  const noTime = askTimeOfDay()
  await button('取消').click()
  expect(await noTime).toBeUndefined()
})

test('a test can answer in advance', async () => {
  answerNext('date', '2024-05-06')
  answerNext('date', undefined)
  expect(await askDate()).toBe('2024-05-06')
  expect(await askDate()).toBeUndefined()
})
