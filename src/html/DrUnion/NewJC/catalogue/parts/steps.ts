import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { ExamItemInfo, TemplateItemRow } from '@/script/rows/examBooking'
import type { Page } from '@/shell/page'
import { closeWindowsAbove, openWindow } from '@/shell/windows'
import {
  beginBooking,
  storeExamChoices,
  currentExamBooking,
  type ExamBookingContext
} from '../../parts/examBooking'

/** Whether the basket has not been opened yet. */
export const isChoosingFirstItem = () => equals(currentExamBooking().检查预约_部位列表首次打开, 1)

/** The direction before the name of an exam, as in "(左侧)乳腺彩超". */
export const directionPrefixOf = (direction: ServiceValue) => (direction ? `(${direction})` : '')

/** The item that has been chosen; `namePrefix` goes before its name. */
export const toExamItem = (booking: ExamBookingContext, namePrefix: string): ExamItemInfo => ({
  JIANCHAXMBH: booking.检查预约_检查项目ID,
  JIANCHAXMMC: namePrefix + booking.检查预约_检查项目名称,
  JIANCHAFLBM: booking.检查预约_检查类型ID,
  JIANCHASTBW: booking.检查预约_检查部位名称,
  JIANCHAFXDM: booking.检查预约_检查项目方向代码,
  JIANCHAZYDM: booking.检查预约_检查部位ID,
  JIANCHATS: ''
})

export const storeExamItems = (items: ExamItemInfo[]) =>
  storeExamChoices({
    检查预约_检查项目信息: JSON.stringify(items),
    检查预约_检查项目ID: items.map(item => item.JIANCHAXMBH).join(',')
  })

export const openSlots = () =>
  openWindow({ page: 'html/DrUnion/NewJC/JianChaSbYyZtCxContainer', reload: true })

/**
 * Goes on after the last choice about an item. The pages before ask for a category, a body part, the item and, where it
 * has them, its further parts and direction. A CT is booked alone; every other item goes into the basket.
 */
export function finishItem(page: Page, direction: { code?: ServiceValue; name?: ServiceValue } = {}): void {
  storeExamChoices({ 检查预约_检查项目方向代码: direction.code, 检查预约_检查项目方向名称: direction.name })
  const booking = currentExamBooking()
  if (equals(booking.检查预约_检查类型名称, 'CT')) {
    const item = toExamItem(booking, directionPrefixOf(direction.name))
    storeExamItems([item])
    storeExamChoices({ JCTitle: item.JIANCHAXMMC })
    openSlots()
  } else if (isChoosingFirstItem()) {
    storeExamChoices({ 检查预约_部位列表首次打开: '0' })
    openWindow({ page: 'html/DrUnion/NewJC/BwAddContainer' })
  } else {
    page.send('AddBwEvent', { str: 'addXm' })
    closeWindowsAbove('BwAddContainer')
  }
}

export function chooseTemplate(code: ServiceValue, name: ServiceValue): void {
  beginBooking({
    检查预约_检查模板代码: code,
    检查预约_检查模板名称: name,
    检查预约_检查类型名称: name,
    JCTitle: name
  })
  openWindow({ page: 'html/DrUnion/NewJC/LanXiJCBWContainer', reload: true })
}

export function storeTemplateItem(row: TemplateItemRow): void {
  storeExamChoices({ JCTitle: row.JIANCHAJYMC, 检查预约_检查注意事项: row.BEIZHU })
  storeExamItems([
    {
      JIANCHAXMBH: asText(row.JIANCHAJYDM),
      JIANCHAXMMC: asText(row.JIANCHAJYMC),
      JIANCHAFLBM: asText(row.MOBANDM),
      JIANCHASTBW: '',
      JIANCHAFXDM: '',
      JIANCHAZYDM: '',
      JIANCHATS: ''
    }
  ])
}
