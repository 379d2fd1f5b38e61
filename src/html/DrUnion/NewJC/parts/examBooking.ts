import { keptChoices } from '@/kit/windows/choices'
import { asText, type Loose } from '@/script/loose'
import type { DeviceSlotRow } from '@/script/rows/examBooking'
import { storage } from '@/shell/storage'

/** Storage keys of the chosen slot, each with the field of the slot's row that is stored there. */
const slotFields = {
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

const keys = [
  ...itemKeys,
  ...(Object.keys(slotFields) as (keyof typeof slotFields)[]),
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

type Key = (typeof keys)[number]
/** The exam booking in progress. Its windows share it through storage. */
export type ExamBookingContext = Record<Key, string>
type Choices = Partial<Record<Key, Loose>>

export const examBooking = (): ExamBookingContext => keptChoices(keys)

export function choose(choices: Choices): void {
  for (const [key, value] of Object.entries(choices) as [Key, Loose][]) storage.set(key, asText(value))
}

const forget = (some: readonly Key[]) => some.forEach(key => storage.set(key, ''))
export const forgetItem = () => forget(itemKeys)

/** Begins a booking and clears all choices of an earlier one. */
export function beginBooking(choices: Choices): void {
  forget(keys)
  choose({ 检查预约_部位列表首次打开: '1', ...choices })
}

export const chooseSlot = (row: Partial<DeviceSlotRow>) =>
  choose(Object.fromEntries(Object.entries(slotFields).map(([key, field]) => [key, row[field]])))

export const slotTime = (booking: ExamBookingContext) =>
  `${booking.检查预约_检查预约时间}-${booking.检查预约_检查预约时间2}`
