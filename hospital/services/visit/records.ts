import type { EarlierVisit, VisitSaveForm, VisitDetailRow } from '../../../src/script/rows/visit'
import { minuteText } from '../../dates'
import { institutionProfileOf } from '../../institutions'
import { defineActions, refuse, type Context } from '../../service'
import { acceptAppointment, appointmentsOf, AppointmentState } from '../../world/clinic/appointments'
import { signatureEnrolmentOf } from '../../world/clinic/enrolment'
import { findDrug } from '../../world/visit/catalogues'
import { nextSerialNumber, savedRecordsOf, doctorVisitsOf } from '../../world/visit/records'
import { signingProfileOf } from '../../world/visit/signatures'

const ownVisitsOf = ({ institution, user, now }: Context) => doctorVisitsOf(institution, user, now)
const appointmentQueueOf = ({ institution, user, now }: Context) => appointmentsOf(institution, user, now)
const visitRecordsOf = (id: unknown, context: Context) =>
  ownVisitsOf(context).flatMap(one => (one.id === id ? one.record : []))

/** Whether the saved form holds everything that was signed. */
function isPartOf(signedValue: unknown, savedValue: unknown): boolean {
  if (typeof signedValue !== 'object' || !signedValue || typeof savedValue !== 'object' || !savedValue)
    return signedValue === savedValue
  if (Array.isArray(signedValue) && signedValue.length !== (savedValue as unknown[]).length) return false
  return Object.entries(signedValue).every(([field, value]) =>
    isPartOf(value, Reflect.get(savedValue, field))
  )
}

function checkSignature(form: VisitSaveForm, { institution, user }: Context) {
  if (!form.YiDongQMToken && !Number(institutionProfileOf(institution.id).parameters.诊间签名)) return
  const { records, stampPic } = signingProfileOf(user)
  const record = records.get(form.YiDongQMToken)
  if (!record?.isSigned || form.YiDongQMJMToken !== stampPic) refuse('病历未签名')
  if (!isPartOf(JSON.parse(record.content), form)) refuse('病历内容与签名不符')
}

function checkDiagnosesAndDrugs({ YiShengJZAList, YiShengJZMList }: VisitSaveForm) {
  if (!YiShengJZAList.some(entry => entry.ZhenDuanID)) refuse('诊断不能为空')
  for (const { YaoPinID, YaoPinMC, YiCiJL } of YiShengJZMList.flatMap(one => one.YiShengJZMXList)) {
    if (!findDrug(YaoPinID)) refuse(`药品不存在：${YaoPinMC}`)
    if (!(Number(YiCiJL) > 0)) refuse(`${YaoPinMC}的剂量有误`)
  }
}

/** The ids of all visits that a form mentions. */
const visitIdsIn = ({ JiuZhenID, ...form }: VisitSaveForm) => [
  JiuZhenID,
  ...[...JSON.stringify(form).matchAll(/"JieZhenUID":"(\w+)"/g)].map(([, id]) => id)
]

export default defineActions({
  'API_YiDongZJ.svc': {
    /** Finds a visit by registration, by "MZ" and its own id, or the latest by the patient's card. */
    GetJiuZhenXXBYGUAHAOID({ GuaHaoID, JiuZhenKH }, context): VisitDetailRow[] {
      if (GuaHaoID.startsWith('MZ')) return visitRecordsOf(GuaHaoID.slice(2), context)
      const onlineAppointment = appointmentQueueOf(context).find(
        ({ visit }) => visit?.registrationId === GuaHaoID
      )
      if (onlineAppointment) return visitRecordsOf(onlineAppointment.visit!.id, context)
      const latestVisit = ownVisitsOf(context).find(({ patient }) => patient.cardNumber === JiuZhenKH)
      return latestVisit ? [latestVisit.record] : []
    },

    GetJiuZhenJL: ({ JiuZhenKH, ShenFenZH }, context): EarlierVisit[] =>
      ownVisitsOf(context)
        .filter(({ patient }) => patient.cardNumber === JiuZhenKH || patient.identity === ShenFenZH)
        .map(({ id, departmentName, time, doctor, record }) => ({
          JiuZhenID: id,
          JiuZhenKS: departmentName,
          JiuZhenRQ: minuteText(time),
          JiuZhenYS: doctor.name,
          ZhenDuanList: record.yiShengJZAList?.map(({ ZhenDuanMC, ICD10 }) => ({ ZhenDuanMC, ICD: ICD10 })),
          yiShengJZS: record.yiShengJZS
        })),

    GetJiuZhenDJ: ({ JiuZhenID }, context) => visitRecordsOf(JiuZhenID, context),

    /** Registers a record with the e-signature service, so that the doctor can sign it. */
    SynYWQRecipe({ urId, openId, hashValue }, { user, now }) {
      if (signatureEnrolmentOf(user, now).state !== '2' || openId !== `QM${user.id}`)
        return refuse('医生未开通电子签名')
      const uniqueId = `U${urId}`
      if (signingProfileOf(user).records.has(uniqueId)) return refuse('处方编号重复')
      signingProfileOf(user).records.set(uniqueId, { content: hashValue, isSigned: false })
      return { uniqueId }
    },

    /** Finishes a visit. Its record is stored as it was sent, but its prescriptions get a number and a state. */
    UpdateZhenJian(form: VisitSaveForm, context) {
      const appointment =
        appointmentQueueOf(context).find(({ id }) => id === form.YuYueJL.YuYueJLUID) ??
        refuse('未找到预约记录')
      if (![0, 2, 4].includes(appointment.state)) return refuse('该问诊已结束')
      if (visitIdsIn(form).some(id => id && id !== appointment.visit?.id)) return refuse('就诊记录与预约不符')
      // A visit by chat alone ends without a record.
      if (form.YiShengJZSList.length) {
        checkDiagnosesAndDrugs(form)
        checkSignature(form, context)
      }
      const { id } = appointment.visit ?? acceptAppointment(appointment, context.now)
      appointment.state = AppointmentState.finished
      savedRecordsOf(context.institution).set(id, {
        yiShengJZS: { ...form.YiShengJZSList[0], JieZhenUID: id },
        yiShengJZO: form.YiShengJZOList?.[0],
        yiShengJZAList: form.YiShengJZAList,
        yiShengJZP: form.YiShengJZPList?.[0],
        yiShengJZMList: form.YiShengJZMList.map(one => ({
          ...one,
          ChuFangID: one.ChuFangID || nextSerialNumber(context.institution),
          YiShengZT: '1'
        })),
        yiShengJZE: form.YiShengJZE
      })
    }
  }
})
