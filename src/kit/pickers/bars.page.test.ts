import { defineComponent, h } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { preferences } from '@/shell/preferences'
import { registerPages } from '@/shell/registry'
import { storage } from '@/shell/storage'
import { startApp } from '../../../test/app'
import { Vue_Tools_OpenFrame } from '../header/header'
import ModelHeader from '../header/ModelHeader.vue'
import CampusTabs from './CampusTabs.vue'
import { monthToToday, useDateRange } from './dateRange'
import DateRangeBar from './DateRangeBar.vue'
import DepartmentBar from './DepartmentBar.vue'
import { useDepartmentChoice } from './departments'

const app = await startApp()
await app.signIn('13800000009')

const storageKeys = { KeShiID: 'weiJiZhiJYKeShiID', KeShiMC: 'weiJiZhiJYKeShiMC' } as const
const onLoaded = vi.fn()

/** A typical list window: bars for campus, dates and department over a frame. */
const listWindow = defineComponent(() => {
  const header = Vue_Tools_OpenFrame({ title: '危重病人', left: 'back', frame: { name: 'List_frm' } })
  const range = useDateRange(monthToToday)
  const choice = useDepartmentChoice({ campusKey: 'chuangWeiSYyq', storageKeys })
  const load = async () => onLoaded(await choice.load())
  load()
  return () => [
    h(ModelHeader, { header }),
    h(CampusTabs, { storageKey: 'chuangWeiSYyq', changeEventName: 'chuangWeiSYyq', onChange: load }),
    h(DateRangeBar, { range }),
    h(DepartmentBar, { choice })
  ]
})
registerPages({ 'html/Area/List_win': listWindow, 'html/Area/List_frm': defineComponent(() => () => '列表') })

const tab = (name: string) => screen.getByRole('tab', { name })
const department = (name: string) => screen.getByRole('button', { name, exact: true })

beforeEach(() => {
  for (const key of ['chuangWeiSYyq', 'weiJiZhiJYKeShiID1', 'weiJiZhiJYKeShiID2'] as const)
    storage.remove(key)
  onLoaded.mockClear()
  app.open('html/Area/List_win')
})

test('each campus keeps its department, and the list starts below all bars', async () => {
  await department('心血管内科').click()
  await screen.getByText('呼吸与危重症医学科').click()
  await expect.element(department('呼吸与危重症医学科')).toHaveAttribute('aria-expanded', 'false')
  await tab('桐川院区').click()
  await expect.element(department('康复医学科')).toBeVisible()
  await tab('松岗院区').click()
  await expect.element(department('呼吸与危重症医学科')).toBeVisible()

  app.open('html/Area/List_win')
  await expect.element(department('呼吸与危重症医学科')).toBeVisible()
  const bottom = department('呼吸与危重症医学科').element().getBoundingClientRect().bottom
  await expect.element(screen.getByText('列表')).toBeVisible()
  expect(document.querySelector('[data-frame=List_frm]')!.getBoundingClientRect().top).toBe(bottom)
})

test('of two campuses tapped in a row the last one counts', async () => {
  await expect.element(department('心血管内科')).toBeVisible()
  await app.hospital.hold('GetYongHuKS')
  const previousCallCount = (await app.hospital.calls('GetYongHuKS')).length
  for (const [index, name] of ['桐川院区', '松岗院区'].entries()) {
    ;(tab(name).element() as HTMLElement).click()
    await expect.poll(() => app.hospital.calls('GetYongHuKS')).toHaveLength(previousCallCount + index + 1)
  }
  await app.hospital.release('GetYongHuKS', 1)
  await expect.poll(() => onLoaded).toHaveBeenCalledTimes(2)
  await app.hospital.release('GetYongHuKS', 0)
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(onLoaded).toHaveBeenCalledTimes(2)
  expect(storage.get('weiJiZhiJYKeShiMC1')).toBe('心血管内科')
  await expect.element(department('心血管内科')).toBeVisible()
})

test('a hospital with one campus offers the departments stored at sign-in, and only those', async () => {
  storage.set('CS_HospitalID', '0020')
  storage.set('weiJiZhiJYKeShiID1', 'of somebody else')
  preferences.set('UserDeptList', JSON.stringify([{ KeShiID: '7', KeShiMC: '骨科' }]))
  app.open('html/Area/List_win')
  await expect.element(department('骨科')).toBeVisible()
  expect(tab('松岗院区').query()).toBeNull()

  preferences.set('UserDeptList', '[]')
  app.open('html/Area/List_win')
  await expect.element(screen.getByText(/没有获取到科室权限信息/)).toBeVisible()
})
