import { storedChoices } from '@/kit/windows/choices'
import { asText, type ServiceValue } from '@/script/serviceValue'
import type { DeviceSlotRow } from '@/script/rows/examBooking'
import { storage } from '@/shell/storage'

/** Storage keys of the chosen slot, each with the field of the slot's row that is stored there. */
const slotFieldByKey = {
  检查预约_检查设备地点: 'JIANCHASBDD',
  检查预约_检查设备代码: 'JIANCHASBDM',
  检查预约_检查设备名称: 'JIANCHASBMC',
  检查预约_检查预约日期: 'YUYUERQ',
  检查预约_检查预约时间: 'YUYUEKSSJ',
  检查预约_检查预约时间2: 'YUYUEJSSJ',
  检查预约_检查项目耗时: 'XIANGMUHS'
} as const

/** Storage keys of the item that is being chosen. */
const itemKeys = [
  '检查预约_检查部位ID',
  '检查预约_检查部位名称',
  '检查预约_检查项目ID',
  '检查预约_检查项目名称',
  '检查预约_检查项目方向',
  '检查预约_检查项目方向代码',
  '检查预约_检查项目方向名称',
  '检查预约_检查项目多部位标志',
  '检查预约_检查项目多部位名称',
  '检查预约_检查项目多部位名称字符组'
] as const

const choiceKeys = [
  ...itemKeys,
  ...(Object.keys(slotFieldByKey) as (keyof typeof slotFieldByKey)[]),
  '检查预约_部位列表首次打开',
  '检查预约_检查类型ID',
  '检查预约_检查类型名称',
  '检查预约_检查项目部位队列',
  '检查预约_当前部位队列',
  '检查预约_检查注意事项',
  '检查预约_检查项目信息',
  '检查预约_检查模板代码',
  '检查预约_检查模板名称',
  '检查预约_父类序号',
  '检查预约_执行科室代码',
  '检查预约_预约申请单编号',
  /** What has been chosen so far, as a title: a template, or exams with their directions, as "(左侧)乳腺彩超". */
  'JCTitle'
] as const

type ChoiceKey = (typeof choiceKeys)[number]
/** The exam booking in progress. Its windows share it through storage. */
export type ExamBookingContext = Record<ChoiceKey, string>
type NewChoices = Partial<Record<ChoiceKey, ServiceValue>>

export const currentExamBooking = (): ExamBookingContext => storedChoices(choiceKeys)

export function storeExamChoices(choices: NewChoices): void {
  for (const [key, value] of Object.entries(choices) as [ChoiceKey, ServiceValue][])
    storage.set(key, asText(value))
}

const clearChoices = (clearedKeys: readonly ChoiceKey[]) => clearedKeys.forEach(key => storage.set(key, ''))
export const clearItemChoices = () => clearChoices(itemKeys)

/** Begins a booking and clears all choices of an earlier one. */
export function beginBooking(choices: NewChoices): void {
  clearChoices(choiceKeys)
  storeExamChoices({ 检查预约_部位列表首次打开: '1', ...choices })
}

export const storeSlot = (row: Partial<DeviceSlotRow>) =>
  storeExamChoices(
    Object.fromEntries(Object.entries(slotFieldByKey).map(([key, field]) => [key, row[field]]))
  )

export const slotTimeText = (booking: ExamBookingContext) =>
  `${booking.检查预约_检查预约时间}-${booking.检查预约_检查预约时间2}`
