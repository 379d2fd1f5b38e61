import type { Community } from '@/kit/alliance/community'
import { targetHospital } from '@/kit/alliance/flow'
import { alliancePatient } from '@/kit/alliance/patient'
import type { BookedNumber } from '@/script/rows/booking'
import { chosen } from './choices'
import { feeOf } from './schedule'

export type BookingRecord = ReturnType<typeof bookingRequests>['record']

/** The two requests of a booking, for the patient, hospital and number that are chosen at this moment. */
export function bookingRequests() {
  const patient = alliancePatient()
  const { TargetHospitalID, TargetHospitalName } = targetHospital()

  const atHospital = {
    JIUZHENKLX: '3',
    JIUZHENKH: patient.患者就诊卡号,
    ZHENGJIANLX: '1',
    ZHENGJIANHM: patient.患者身份证号,
    XINGMING: patient.患者姓名,
    YIZHOUPBID: chosen('预约挂号_一周排班ID'),
    DANGTIANPBID: chosen('预约挂号_当天排班ID'),
    RIQI: chosen('预约挂号_排班日期'),
    GUAHAOBC: chosen('预约挂号_挂号班次'),
    GUAHAOLB: chosen('预约挂号_挂号类别'),
    KESHIDM: chosen('预约挂号_科室代码'),
    YISHENGDM: chosen('预约挂号_医生代码'),
    GUAHAOXH: chosen('预约挂号_挂号序号'),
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
    YuYueKS: chosen('预约挂号_科室名称'),
    YiYuanID: TargetHospitalID,
    YuYueYY: TargetHospitalName,
    JiuZhenRQ: chosen('预约挂号_就诊日期'),
    JiuZhenSJD: chosen('预约挂号_就诊时间'),
    GuaHaoFei: feeOf(chosen('预约挂号_诊疗费'), chosen('预约挂号_诊疗加收费')),
    SheQuID: '',
    YuYueSQ: '',
    YuYueYS: chosen('预约挂号_医生姓名'),
    YiShengZC: chosen('预约挂号_医生职称'),
    YuYueKSID: chosen('预约挂号_科室代码'),
    YuYueYSID: chosen('预约挂号_医生代码')
  }
  const recordOf = ({ QUHAOMM, GUAHAOXH }: BookedNumber, { SheQuID, SheQuMC }: Community) => ({
    ...record,
    SheQuID,
    YuYueSQ: SheQuMC,
    QuHaoMM: QUHAOMM,
    GuaHaoXH: GUAHAOXH,
    JiuZhenKH: patient.患者就诊卡号
  })
  return { atHospital, record, recordOf }
}
