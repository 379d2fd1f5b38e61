import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { drag, showPage } from '@/kit/testing'
import { getAddedDate, getCurrentDate } from '@/script/dates'
import { usePage, type Page } from '@/shell/page'
import { storage } from '@/shell/storage'
import { button } from '../../../../test/screen'
import BingQuDateChoose from './BingQuDateChoose.vue'
import KeShiGkFilter from './KeShiGkFilter.vue'
import WorkFlowDateChoose from './WorkFlowDateChoose.vue'

const pickers = {
  'html/MyCustom/BingQuDateChoose': BingQuDateChoose,
  'html/MyCustom/KeShiGkFilter': KeShiGkFilter,
  'html/MyCustom/WorkFlowDateChoose': WorkFlowDateChoose
}

let opener: Page
const onAnswer = vi.fn()

beforeEach(() => {
  onAnswer.mockClear()
  storage.remove('CS_HospitalID')
  showPage(
    {
      setup() {
        opener = usePage()
        for (const eventName of ['changeTime', 'changeKeShi', 'changeWorkFlowDateTime'] as const)
          opener.on(eventName, onAnswer)
        return () => null
      }
    },
    pickers
  )
})

const openPicker = (name: string, pageParam: object) =>
  opener.openFrame({ page: `html/MyCustom/${name}`, pageParam, fade: false })
const confirm = () => button('确定').click()

test('the picker can open at the end date, which the first tap then sets', async () => {
  openPicker('BingQuDateChoose', { type: 1, startTime: '2024-02-28', endTime: '2024-03-10' })
  await expect.element(button('结束时间 2024-03-10')).toHaveAttribute('aria-pressed', 'true')
  await expect.element(button('3月10日')).toHaveAttribute('aria-pressed', 'true')
  await button('3月5日').click()
  await confirm()
  await expect.poll(() => onAnswer).toHaveBeenCalledTimes(1)
  expect(onAnswer.mock.calls[0][0]).toEqual({ startTime: '2024-02-28', endTime: '2024-03-05' })
  expect(opener.isFrameShown('BingQuDateChoose')).toBe(false)
})

test('a swipe, however quick, turns one month and chooses its first day; changing between start and end chooses none', async () => {
  openPicker('BingQuDateChoose', { type: 0, startTime: '2024-01-31', endTime: '2024-03-10' })
  await expect.element(button('1月31日')).toBeVisible()
  await drag(document.querySelector('.calendar-months')!, 0, -220)
  await expect.element(button('开始时间 2024-02-01')).toBeVisible()
  await button('结束时间 2024-03-10').click()
  await expect.element(button('3月10日')).toBeVisible()
  await button('开始时间 2024-02-01').click()
  await confirm()
  await expect.poll(() => onAnswer).toHaveBeenCalled()
  expect(onAnswer.mock.calls[0][0]).toEqual({ startTime: '2024-02-01', endTime: '2024-03-10' })
})

test('quick taps all count', async () => {
  openPicker('BingQuDateChoose', { type: 1, startTime: '2023-11-01', endTime: '2023-11-30' })
  await expect.element(button('11月30日')).toBeVisible()
  const tap = async (name: string) => {
    const element = button(name).element() as HTMLElement
    element.click()
    await nextTick()
  }
  for (let months = 0; months < 3; months++) await tap('下个月')
  await expect.element(button('2月29日')).toBeVisible()
  for (const day of ['2月3日', '2月29日', '确定']) await tap(day)
  await expect.poll(() => opener.isFrameShown('BingQuDateChoose')).toBe(false)
  expect(onAnswer.mock.calls.map(([range]) => range)).toEqual([
    { startTime: '2023-11-01', endTime: '2024-02-29' }
  ])
})

test('only hospital 0009 refuses future days', async () => {
  const pageParam = { type: 1, startTime: getCurrentDate(), endTime: getAddedDate(1) }
  storage.set('CS_HospitalID', '0009')
  openPicker('BingQuDateChoose', pageParam)
  await confirm()
  await expect.element(screen.getByText(`截止时间必须小于等于${getCurrentDate()}`)).toBeVisible()
  await screen.getByRole('alertdialog').getByRole('button').click()
  expect(onAnswer).not.toHaveBeenCalled()
  await button('取消').click()
  expect(opener.isFrameShown('BingQuDateChoose')).toBe(false)

  storage.set('CS_HospitalID', '0020')
  openPicker('BingQuDateChoose', pageParam)
  await confirm()
  await expect.poll(() => onAnswer).toHaveBeenCalledTimes(1)
})

const createDepartments = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    KeShiID: `${index}`,
    KeShiMC: `内科${index}`,
    YuanQuID: '1'
  }))
const searchField = screen.getByRole('textbox', { name: '请输入科室名称搜索' })
const countRows = () => document.querySelectorAll('[type=radio]').length

test('ten departments can be searched, nine need no search', async () => {
  openPicker('KeShiGkFilter', { KeShiID: 3, userDeptList: createDepartments(9) })
  await expect.element(screen.getByRole('radio', { name: '内科3' })).toBeChecked()
  expect(searchField.query()).toBeNull()

  opener.openFrame({
    page: 'html/MyCustom/KeShiGkFilter',
    pageParam: { userDeptList: createDepartments(10) },
    reload: true
  })
  await searchField.fill('外科')
  await expect.poll(countRows).toBe(0)
  await button('清除').click()
  await expect.poll(countRows).toBe(10)
  await screen.getByText('内科7').click()
  await expect.element(screen.getByRole('radio', { name: '内科7' })).toBeChecked()
  await expect.poll(() => onAnswer).toHaveBeenCalledTimes(1)
  expect(onAnswer.mock.calls[0][0]).toEqual({ KeShiID: '7', KeShiMC: '内科7' })
  expect(opener.isFrameShown('KeShiGkFilter')).toBe(true)
})

test('departments shown as buttons keep the given one marked', async () => {
  openPicker('KeShiGkFilter', { KeShiID: '1', userDeptList: createDepartments(4), isShowBtn: true })
  await button('内科2').click()
  await expect.poll(() => onAnswer).toHaveBeenCalledTimes(1)
  await expect.element(button('内科1')).toHaveAttribute('aria-pressed', 'true')
})

test('the picker of a single date starts at the given one and answers with the index of its field', async () => {
  openPicker('WorkFlowDateChoose', { dateTime: '2024-05-06 08:30:00', index: 0 })
  await expect.element(button('5月6日')).toHaveAttribute('aria-pressed', 'true')
  await confirm()
  await expect.poll(() => onAnswer).toHaveBeenCalledTimes(1)
  expect(onAnswer.mock.calls[0][0]).toStrictEqual({ dateTime: '2024-05-06', index: 0 })

  openPicker('WorkFlowDateChoose', {})
  await confirm()
  await expect.poll(() => onAnswer).toHaveBeenCalledTimes(2)
  expect(onAnswer.mock.calls[1][0]).toStrictEqual({ dateTime: getCurrentDate() })
})

test('a tap beside the panel leaves the date as it is', async () => {
  opener.openFrame({ name: 'any name', page: 'html/MyCustom/WorkFlowDateChoose' })
  await expect.element(button('确定')).toBeVisible()
  document.elementFromPoint(180, 30)!.dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await expect.poll(() => opener.isFrameShown('any name')).toBe(false)
  expect(onAnswer).not.toHaveBeenCalled()
})
