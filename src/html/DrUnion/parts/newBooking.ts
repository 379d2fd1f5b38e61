import { openWindow } from '@/shell/windows'

/** The header button of a list of bookings: it begins with the choice of a patient, as the module of that name does. */
export const newBooking = (title: '预约挂号' | '预约检查' | '住院申请') => ({
  text: '新增',
  click: () =>
    openWindow({ page: 'html/DrUnion/NewBR/MyPatientListContainer', pageParam: { title }, reload: true })
})
