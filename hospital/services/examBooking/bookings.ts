import type {
  DeviceBookingReceipt,
  DeviceSlotRow,
  ExamBookingRecord,
  ExamItemInfo
} from '../../../src/script/rows/examBooking'
import { profileOf } from '../../institutions'
import { defineActions, refuse } from '../../service'
import { isInPeriod, isOwnOrder, orderOf } from '../../world/alliance/orders'
import {
  book,
  bookingAt,
  examBookings,
  examStatus,
  freePlaces,
  type ExamBooking
} from '../../world/examBooking/bookings'
import { itemWithCode } from '../../world/examBooking/catalogue'

export default defineActions({
  'API_JianChaYW.svc': {
    GetSheBeiYYZTCX({ JIANCHAXMDM, YUYUERQ, JIGOUDM }, { hospital, now }) {
      const items = itemsWithCodes(String(JIANCHAXMDM).split(','))
      const { device, category } = items[0].part
      return freePlaces(hospital.world, JIGOUDM, device, YUYUERQ, now).map(
        ({ start, end }): DeviceSlotRow => ({
          YUYUERQ,
          YUYUEKSSJ: start,
          YUYUEJSSJ: end,
          JIANCHASBDM: device.code,
          JIANCHASBMC: device.name,
          JIANCHASBDD: device.place,
          XIANGMUHS: String(category.minutes * items.length)
        })
      )
    },

    /** Books exams in the hospital's own system. */
    SaveSheBeiYY(params, context): DeviceBookingReceipt[] {
      const { hospital, now } = context
      const { JIGOUDM, YUYUERQ: day = '', YUYUESJ: time = '' } = params
      const wished: ExamItemInfo[] = JSON.parse(params.JIANCHAINFO)
      const items = itemsWithCodes(wished.map(item => item.JIANCHAXMBH))
      const places = () => freePlaces(hospital.world, JIGOUDM, items[0].part.device, day, now)
      if (!params.JIANCHAKSDM && !places().some(({ start }) => start === time))
        refuse('该时段已约满，请重新选择')
      const order = orderOf(context, JIGOUDM, params.ZHENDUAN, {
        XingMing: params.BINGRENXM,
        XingBie: params.BINGRENXB === '1' ? '男' : '女',
        NianLing: params.BINGRENNL,
        ShouJiHao: params.BINGRENLXDH,
        ShenFenZH: params.SHENFENZH
      })
      const name = wished.map(item => item.JIANCHAXMMC).join('，')
      const { id, formNumber, examNumber } = book(hospital.world, { ...order, items, name, day, time })
      return [{ YUYUESQDBH: formNumber, YUYUEH: time ? id : null, JIANCHAH: examNumber, YUYUERQ: day }]
    },

    /** Reports a booking to the alliance. */
    AddSheBeiYY({ JIGOUDM, YUYUESQDBH, HUANZHEID, SHENQINGYYMC }, { hospital }) {
      const booking = bookingAt(hospital.world, JIGOUDM, YUYUESQDBH) ?? refuse('未找到该预约')
      booking.patient.HuanZheID = HUANZHEID
      booking.applicant = SHENQINGYYMC || booking.applicant
      booking.isRecorded = true
    },

    /** `YUYUEQRLX` is 0 for booked exams and 4 for cancelled ones. */
    GetJianChaList: ({ YUYUEQRLX, ChaXunSJD }, { hospital, user, now }) =>
      examBookings(hospital.world)
        .filter(booking => isOwnOrder(booking, user) && isInPeriod(booking, ChaXunSJD, now))
        .filter(booking => !YUYUEQRLX || booking.isCancelled === (YUYUEQRLX === '4'))
        .map(booking => ({
          ...record(booking, now),
          SHENQINGYYMC: profileOf(booking.hospital).name,
          HOSPITALID: booking.hospital,
          TIAOZHUANLX: '1'
        })),

    GetJianChaMX: ({ JIANCHAID }, { hospital, now }) =>
      examBookings(hospital.world)
        .filter(({ id }) => id === String(JIANCHAID))
        .map(booking => record(booking, now)),

    CancelSheBeiYYQX({ YUYUESQDBH, JIGOUDM }, { hospital, now }) {
      const booking = bookingAt(hospital.world, JIGOUDM, YUYUESQDBH) ?? refuse('该医院没有此预约')
      const status = examStatus(booking, now)
      if (status !== '已预约') refuse(`该检查${status}，不能取消`)
      booking.isCancelled = true
    }
  }
})

function itemsWithCodes(codes: string[]) {
  const items = codes.map(code => itemWithCode(code) ?? refuse('检查项目不存在'))
  if (new Set(items.map(item => item.part.device)).size !== 1) refuse('所选项目不能在同一设备上检查')
  return items
}

const record = (booking: ExamBooking, now: Date): ExamBookingRecord => ({
  JIANCHAID: booking.id,
  YUYUESQDBH: booking.formNumber,
  JIANCHAHAO: booking.examNumber,
  YUYUEQRLX: examStatus(booking, now),
  BINGRENXM: booking.patient.XingMing,
  SHENFENZH: booking.patient.ShenFenZH,
  BINGRENLXDH: booking.patient.ShouJiHao,
  SHENQINGYSXM: booking.doctor,
  SHENQINGYYMC: booking.applicant,
  JIANCHAYYMC: profileOf(booking.hospital).name,
  JIANCHAXMLX: booking.items[0].part.category.name,
  JIANCHAXMMC: booking.name,
  JIANCHASTBW: [...new Set(booking.items.map(item => item.part.name))].join('，'),
  JIANCHASBMC: booking.items[0].part.device.name,
  YUYUERQ: booking.day || null,
  YUYUESJ: booking.time || null
})
