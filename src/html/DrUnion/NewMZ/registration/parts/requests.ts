import type { Community } from '@/kit/alliance/community'
import { targetHospital } from '@/kit/alliance/flow'
import { alliancePatient } from '@/kit/alliance/patient'
import type { BookedSlot } from '@/script/rows/booking'
import { storedChoice } from './choices'
import { totalFeeOf } from './schedule'

export type BookingRecord = ReturnType<typeof createBookingRequests>['record']

/** The two requests of a booking, for the patient, hospital and number that are chosen at this moment. */
export function createBookingRequests() {
  const patient = alliancePatient()
  const { TargetHospitalID, TargetHospitalName } = targetHospital()

  const bookingRequest = {
    JIUZHENKLX: '3',
    JIUZHENKH: patient.患者就诊卡号,
    ZHENGJIANLX: '1',
    ZHENGJIANHM: patient.患者身份证号,
    XINGMING: patient.患者姓名,
    YIZHOUPBID: storedChoice('预约挂号_一周排班ID'),
    DANGTIANPBID: storedChoice('预约挂号_当天排班ID'),
    RIQI: storedChoice('预约挂号_排班日期'),
    GUAHAOBC: storedChoice('预约挂号_挂号班次'),
    GUAHAOLB: storedChoice('预约挂号_挂号类别'),
    KESHIDM: storedChoice('预约挂号_科室代码'),
    YISHENGDM: storedChoice('预约挂号_医生代码'),
    GUAHAOXH: storedChoice('预约挂号_挂号序号'),
    YUYUELY: '',
    LIANXIDH: patient.患者手机号,
    YUYUEYY: TargetHospitalName,
    ZHIFUMX: '',
    JIGOUDM: TargetHospitalID
  }
  const record = {
    HuanZheID: patient.患者ID,
    XingMing: patient.患者姓名,
    ShouJiHao: patient.患者手机号,
    ShenFenZH: patient.患者身份证号,
    YuYueKS: storedChoice('预约挂号_科室名称'),
    YiYuanID: TargetHospitalID,
    YuYueYY: TargetHospitalName,
    JiuZhenRQ: storedChoice('预约挂号_就诊日期'),
    JiuZhenSJD: storedChoice('预约挂号_就诊时间'),
    GuaHaoFei: totalFeeOf(storedChoice('预约挂号_诊疗费'), storedChoice('预约挂号_诊疗加收费')),
    SheQuID: '',
    YuYueSQ: '',
    YuYueYS: storedChoice('预约挂号_医生姓名'),
    YiShengZC: storedChoice('预约挂号_医生职称'),
    YuYueKSID: storedChoice('预约挂号_科室代码'),
    YuYueYSID: storedChoice('预约挂号_医生代码')
  }
  const toRecordRequest = ({ QUHAOMM, GUAHAOXH }: BookedSlot, { SheQuID, SheQuMC }: Community) => ({
    ...record,
    SheQuID,
    YuYueSQ: SheQuMC,
    QuHaoMM: QUHAOMM,
    GuaHaoXH: GUAHAOXH,
    JiuZhenKH: patient.患者就诊卡号
  })
  return { bookingRequest, record, toRecordRequest }
}
