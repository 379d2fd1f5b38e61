import type { Community } from '@/kit/alliance/community'
import type { AlliancePatient } from '@/kit/alliance/patient'
import { IdCard } from '@/script/identity'
import { asText, equals } from '@/script/serviceValue'
import type { DeviceBookingReceipt } from '@/script/rows/examBooking'
import { session } from '@/script/session'
import type { ExamBookingContext } from '../../parts/examBooking'

/** The data from which both requests of an exam booking are made. */
export interface BookingForm {
  patient: AlliancePatient
  booking: ExamBookingContext
  hospitalId: string
  /** Without a slot, the booking goes to the department that does the exam. */
  hasSlot: boolean
  clinicalTexts: Record<'BINGQINGMS' | 'ZHENDUAN' | 'BINGRENTZ' | 'BINGRENZS', string>
}

// Hospitals read the fields of `toBookingRequest` and `toRecordRequest` in a fixed order.

const leadingFieldsOf = ({ patient, booking, hasSlot }: BookingForm) => ({
  JIANCHAKSDM: hasSlot ? '' : booking.检查预约_执行科室代码,
  JIANCHAKSMC: '',
  BINGRENFPH: '',
  BINGRENLX: '1',
  BINGRENLXMC: '',
  BINGRENKH: '',
  BINGRENMZH: '',
  BINGRENZYH: '',
  BINGRENBQDM: '',
  BINGRENBQMC: '',
  BINGRENCWH: '',
  BINGRENXM: patient.患者姓名,
  BINGRENXB: equals(patient.患者性别, '男') ? '1' : '2',
  // Removes "岁" at the end only: "2岁3月" would otherwise become 23 months.
  BINGRENNL: patient.患者年龄.replace(/周?岁\s*$/, ''),
  BINGRENCSRQ: IdCard(patient.患者身份证号, 1),
  BINGRENLXDZ: '',
  BINGRENLXDH: patient.患者手机号,
  SHENQINGYSGH: session('ZhiGongID'),
  SHENQINGYSMC: session('YongHuXM')
})

const timeFieldsOf = ({ booking, hasSlot }: BookingForm) => ({
  YUYUERQ: booking.检查预约_检查预约日期,
  YUYUESJ: booking.检查预约_检查预约时间,
  ...(hasSlot && { YUYUEJSSJ: booking.检查预约_检查预约时间2 })
})

const examAndIdentityFieldsOf = ({ patient, booking, clinicalTexts }: BookingForm) => ({
  JIANCHASBDM: booking.检查预约_检查设备代码,
  JIANCHASBMC: booking.检查预约_检查设备名称,
  JIANCHASBDD: booking.检查预约_检查设备地点,
  SHENFENZH: patient.患者身份证号,
  YUYUESF: '0',
  YUYUEZT: '0',
  JIANCHASQDBH: '',
  YINGXIANGFX: booking.检查预约_检查项目方向代码,
  JIUZHENKLX: '3',
  JIUZHENKH: patient.患者就诊卡号,
  YEWULX: '1',
  XIANGMUHS: booking.检查预约_检查项目耗时,
  YEWULY: '2',
  BINGQINGMS: clinicalTexts.BINGQINGMS,
  ZHENDUAN: clinicalTexts.ZHENDUAN,
  BINGRENTZ: clinicalTexts.BINGRENTZ,
  QITAJC: '',
  BINGRENZS: clinicalTexts.BINGRENZS,
  PUFANG: '0',
  JICHUSJLY: '0',
  JIANCHAINFO: booking.检查预约_检查项目信息
})

/** Books in the hospital's own system, which knows all members of the alliance as 2005. */
export const toBookingRequest = (form: BookingForm) => ({
  ...leadingFieldsOf(form),
  SHENQINGYYDM: '2005',
  SHENQINGYYMC: session('YiYuanMC'),
  ...timeFieldsOf(form),
  YUYUEH: '',
  ...examAndIdentityFieldsOf(form),
  JIGOUDM: form.hospitalId
})

/** Enters the booking in the records of the alliance. */
export const toRecordRequest = (
  form: BookingForm,
  receipt: DeviceBookingReceipt,
  { SheQuID, SheQuMC }: Community
) => ({
  ...leadingFieldsOf(form),
  SHENQINGYYDM: SheQuID,
  SHENQINGYYMC: SheQuMC,
  ...examAndIdentityFieldsOf(form),
  YUYUESQDBH: asText(receipt.YUYUESQDBH),
  YUYUEH: asText(receipt.YUYUEH),
  ...timeFieldsOf(form),
  JIANCHAHAO: asText(receipt.JIANCHAH),
  HUANZHEID: form.patient.患者ID,
  JIANCHAXMLX: form.booking.检查预约_检查类型名称,
  SHEQUID: SheQuID,
  JIGOUDM: form.hospitalId
})
