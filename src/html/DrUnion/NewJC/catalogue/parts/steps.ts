import { asText, is, type Loose } from '@/script/loose'
import type { ExamItemInfo, TemplateItemRow } from '@/script/rows/examBooking'
import type { Page } from '@/shell/page'
import { closeAbove, openWindow } from '@/shell/windows'
import { beginBooking, choose, examBooking, type ExamBookingContext } from '../../parts/examBooking'

/** Whether the basket has not been opened yet. */
export const isFirstItem = () => is(examBooking().检查预约_部位列表首次打开, 1)

/** The direction before the name of an exam, as in "(左侧)乳腺彩超". */
export const directionPrefix = (direction: Loose) => (direction ? `(${direction})` : '')

/** The item that has been chosen; `prefix` goes before its name. */
export const chosenItem = (booking: ExamBookingContext, prefix: string): ExamItemInfo => ({
  JIANCHAXMBH: booking.检查预约_检查项目ID,
  JIANCHAXMMC: prefix + booking.检查预约_检查项目名称,
  JIANCHAFLBM: booking.检查预约_检查类型ID,
  JIANCHASTBW: booking.检查预约_检查部位名称,
  JIANCHAFXDM: booking.检查预约_检查项目方向代码,
  JIANCHAZYDM: booking.检查预约_检查部位ID,
  JIANCHATS: ''
})

/** Stores the exams that will be booked. */
export const chooseItems = (items: ExamItemInfo[]) =>
  choose({
    检查预约_检查项目信息: JSON.stringify(items),
    检查预约_检查项目ID: items.map(item => item.JIANCHAXMBH).join(',')
  })

export const openSlots = () =>
  openWindow({ page: 'html/DrUnion/NewJC/JianChaSbYyZtCxContainer', reload: true })

/** A CT is booked alone; every other item goes into the basket. */
export function finishItem(page: Page, direction: { code?: Loose; name?: Loose } = {}): void {
  choose({ 检查预约_检查项目方向代码: direction.code, 检查预约_检查项目方向名称: direction.name })
  const booking = examBooking()
  if (booking.检查预约_检查类型名称 === 'CT') {
    const item = chosenItem(booking, directionPrefix(direction.name))
    chooseItems([item])
    choose({ JCTitle: item.JIANCHAXMMC })
    openSlots()
  } else if (isFirstItem()) {
    choose({ 检查预约_部位列表首次打开: '0' })
    openWindow({ page: 'html/DrUnion/NewJC/BwAddContainer' })
  } else {
    page.send('AddBwEvent', { str: 'addXm' })
    closeAbove('BwAddContainer')
  }
}

export function chooseTemplate(code: Loose, name: Loose): void {
  beginBooking({
    检查预约_检查模板代码: code,
    检查预约_检查模板名称: name,
    检查预约_检查类型名称: name,
    JCTitle: name
  })
  openWindow({ page: 'html/DrUnion/NewJC/LanXiJCBWContainer', reload: true })
}

export function chooseTemplateItem(row: TemplateItemRow): void {
  choose({ JCTitle: row.JIANCHAJYMC, 检查预约_检查注意事项: row.BEIZHU })
  chooseItems([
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
