import type {
  DeviceBookingReceipt,
  DeviceSlotRow,
  ExamBookingRecord,
  ExamItemInfo
} from '../../../src/script/rows/examBooking'
import { institutionProfileOf } from '../../institutions'
import { defineActions, refuse } from '../../service'
import { isInPeriod, isOrderVisibleTo, createAllianceOrder } from '../../world/alliance/orders'
import {
  addBooking,
  findBooking,
  examBookingsOf,
  examStatusOf,
  findFreeSlots,
  type ExamBooking
} from '../../world/examBooking/bookings'
import { findExamItem } from '../../world/examBooking/catalogue'

export default defineActions({
  'API_JianChaYW.svc': {
    GetSheBeiYYZTCX({ JIANCHAXMDM, YUYUERQ, JIGOUDM }, { hospital }) {
      const items = findExamItems(String(JIANCHAXMDM).split(','))
      const { device, category } = items[0].part
      return findFreeSlots(hospital.world, JIGOUDM, device, YUYUERQ).map(({ start, end }): DeviceSlotRow => ({
        YUYUERQ,
        YUYUEKSSJ: start,
        YUYUEJSSJ: end,
        JIANCHASBDM: device.code,
        JIANCHASBMC: device.name,
        JIANCHASBDD: device.place,
        XIANGMUHS: String(category.minutesPerExam * items.length)
      }))
    },

    /** Books exams in the hospital's own system. */
    SaveSheBeiYY(params, context): DeviceBookingReceipt[] {
      const { hospital } = context
      const { JIGOUDM, YUYUERQ: day = '', YUYUESJ: time = '' } = params
      const requestedItems: ExamItemInfo[] = JSON.parse(params.JIANCHAINFO)
      const items = findExamItems(requestedItems.map(item => item.JIANCHAXMBH))
      const findDeviceSlots = () => findFreeSlots(hospital.world, JIGOUDM, items[0].part.device, day)
      if (!params.JIANCHAKSDM && !findDeviceSlots().some(({ start }) => start === time))
        refuse('该时段已约满，请重新选择')
      const order = createAllianceOrder(context, JIGOUDM, params.ZHENDUAN, {
        XingMing: params.BINGRENXM,
        XingBie: params.BINGRENXB === '1' ? '男' : '女',
        NianLing: params.BINGRENNL,
        ShouJiHao: params.BINGRENLXDH,
        ShenFenZH: params.SHENFENZH
      })
      const examNames = requestedItems.map(item => item.JIANCHAXMMC).join('，')
      const { id, formNumber, examNumber } = addBooking(hospital.world, {
        ...order,
        items,
        examNames,
        day,
        time
      })
      return [{ YUYUESQDBH: formNumber, YUYUEH: time ? id : null, JIANCHAH: examNumber, YUYUERQ: day }]
    },

    /** Reports a booking to the alliance. */
    AddSheBeiYY({ JIGOUDM, YUYUESQDBH, HUANZHEID, SHENQINGYYMC }, { hospital }) {
      const booking = findBooking(hospital.world, JIGOUDM, YUYUESQDBH) ?? refuse('未找到该预约')
      booking.patient.HuanZheID = HUANZHEID
      booking.applyingInstitutionName = SHENQINGYYMC || booking.applyingInstitutionName
      booking.isRecorded = true
    },

    /** `YUYUEQRLX` is 0 for booked exams and 4 for cancelled ones. */
    GetJianChaList: ({ YUYUEQRLX, ChaXunSJD }, { hospital, user, now }) =>
      examBookingsOf(hospital.world)
        .filter(booking => isOrderVisibleTo(booking, user) && isInPeriod(booking, ChaXunSJD, now))
        .filter(booking => !YUYUEQRLX || booking.isCancelled === (YUYUEQRLX === '4'))
        .map(booking => ({
          ...toBookingRecord(booking, now),
          SHENQINGYYMC: institutionProfileOf(booking.receiverId).name,
          HOSPITALID: booking.receiverId,
          TIAOZHUANLX: '1'
        })),

    GetJianChaMX: ({ JIANCHAID }, { hospital, now }) =>
      examBookingsOf(hospital.world)
        .filter(({ id }) => id === String(JIANCHAID))
        .map(booking => toBookingRecord(booking, now)),

    CancelSheBeiYYQX({ YUYUESQDBH, JIGOUDM }, { hospital, now }) {
      const booking = findBooking(hospital.world, JIGOUDM, YUYUESQDBH) ?? refuse('该医院没有此预约')
      const status = examStatusOf(booking, now)
      if (status !== '已预约') refuse(`该检查${status}，不能取消`)
      booking.isCancelled = true
    }
  }
})

function findExamItems(codes: string[]) {
  const items = codes.map(code => findExamItem(code) ?? refuse('检查项目不存在'))
  if (new Set(items.map(item => item.part.device)).size !== 1) refuse('所选项目不能在同一设备上检查')
  return items
}

const toBookingRecord = (booking: ExamBooking, now: Date): ExamBookingRecord => ({
  JIANCHAID: booking.id,
  YUYUESQDBH: booking.formNumber,
  JIANCHAHAO: booking.examNumber,
  YUYUEQRLX: examStatusOf(booking, now),
  BINGRENXM: booking.patient.XingMing,
  SHENFENZH: booking.patient.ShenFenZH,
  BINGRENLXDH: booking.patient.ShouJiHao,
  SHENQINGYSXM: booking.doctorName,
  SHENQINGYYMC: booking.applyingInstitutionName,
  JIANCHAYYMC: institutionProfileOf(booking.receiverId).name,
  JIANCHAXMLX: booking.items[0].part.category.name,
  JIANCHAXMMC: booking.examNames,
  JIANCHASTBW: [...new Set(booking.items.map(item => item.part.name))].join('，'),
  JIANCHASBMC: booking.items[0].part.device.name,
  YUYUERQ: booking.day || null,
  YUYUESJ: booking.time || null
})
