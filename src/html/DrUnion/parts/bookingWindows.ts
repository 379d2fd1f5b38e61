import type { ServiceValue } from '@/script/serviceValue'
import { openWindow } from '@/shell/windows'

/** Header button of a list of bookings. Like the module called `title`, it first opens the choice of a patient. */
export const createNewBookingButton = (title: '预约挂号' | '预约检查' | '住院申请') => ({
  text: '新增',
  click: () =>
    openWindow({ page: 'html/DrUnion/NewBR/MyPatientListContainer', pageParam: { title }, reload: true })
})

export const openRegistration = (预约挂号ID: ServiceValue, 预约医院ID: ServiceValue) =>
  openWindow({ page: 'html/DrUnion/NewMZ/YuYueGhContainer', pageParam: { 预约挂号ID, 预约医院ID } })

export const openExamBooking = (
  检查ID: ServiceValue,
  预约申请单编号: ServiceValue,
  预约医院ID: ServiceValue
) =>
  openWindow({
    page: 'html/DrUnion/NewJC/JianChaYyMessContainer',
    pageParam: { 检查ID, 预约申请单编号, 预约医院ID }
  })

export const openAdmissionApplication = (入院申请ID: ServiceValue) =>
  openWindow({ page: 'html/DrUnion/NewZY/YuYueZyMessContainer', pageParam: { 入院申请ID } })
