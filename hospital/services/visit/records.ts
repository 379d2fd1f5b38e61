import type { EarlierVisit, SaveForm, VisitDetailRow } from '../../../src/script/rows/visit'
import { minuteText } from '../../dates'
import { profileOf } from '../../institutions'
import { defineActions, refuse, type Context } from '../../service'
import { accept, appointmentsOf, State } from '../../world/clinic/appointments'
import { enrolmentOf } from '../../world/clinic/enrolment'
import { registrationsOf } from '../../world/clinic/outpatients'
import { drugOf } from '../../world/visit/catalogues'
import { nextSerial, savedRecords, visitsOf } from '../../world/visit/records'
import { signingOf } from '../../world/visit/signatures'

const visits = ({ institution, user, now }: Context) => visitsOf(institution, user, now)
const queue = ({ institution, user, now }: Context) => appointmentsOf(institution, user, now)
const recordsOf = (id: unknown, context: Context) =>
  visits(context).flatMap(one => (one.id === id ? one.record : []))

/** Whether the saved form holds everything that was signed. */
function isPartOf(signed: unknown, saved: unknown): boolean {
  if (typeof signed !== 'object' || !signed || typeof saved !== 'object' || !saved) return signed === saved
  if (Array.isArray(signed) && signed.length !== (saved as unknown[]).length) return false
  return Object.entries(signed).every(([field, value]) => isPartOf(value, Reflect.get(saved, field)))
}

function checkSignature(form: SaveForm, { institution, user }: Context) {
  if (!form.YiDongQMToken && !Number(profileOf(institution.id).parameters.诊间签名)) return
  const { records, stampPic } = signingOf(user)
  const record = records.get(form.YiDongQMToken)
  if (!record?.isSigned || form.YiDongQMJMToken !== stampPic) refuse('病历未签名')
  if (!isPartOf(JSON.parse(record.content), form)) refuse('病历内容与签名不符')
}

function checkContent({ YiShengJZAList, YiShengJZMList }: SaveForm) {
  if (!YiShengJZAList.some(entry => entry.ZhenDuanID)) refuse('诊断不能为空')
  for (const { YaoPinID, YaoPinMC, YiCiJL } of YiShengJZMList.flatMap(one => one.YiShengJZMXList)) {
    if (!drugOf(YaoPinID)) refuse(`药品不存在：${YaoPinMC}`)
    if (!(Number(YiCiJL) > 0)) refuse(`${YaoPinMC}的剂量有误`)
  }
}

/** The ids of all visits that a form mentions. */
const namedVisits = ({ JiuZhenID, ...form }: SaveForm) => [
  JiuZhenID,
  ...[...JSON.stringify(form).matchAll(/"JieZhenUID":"(\w+)"/g)].map(([, id]) => id)
]

export default defineActions({
  'API_YiDongZJ.svc': {
    /** Finds a visit by registration, by "MZ" and its own id, or by the card of a patient registered today. */
    GetJiuZhenXXBYGUAHAOID({ GuaHaoID, JiuZhenKH }, context): VisitDetailRow[] {
      if (GuaHaoID.startsWith('MZ')) return recordsOf(GuaHaoID.slice(2), context)
      const online = queue(context).find(({ visit }) => visit?.registrationId === GuaHaoID)
      const inPerson = registrationsOf(context.institution, context.user).find(
        one => one.patient.card === JiuZhenKH
      )
      return recordsOf(online ? online.visit!.id : inPerson?.visitId, context)
    },

    GetJiuZhenJL: ({ JiuZhenKH, ShenFenZH }, context): EarlierVisit[] =>
      visits(context)
        .filter(({ patient }) => patient.card === JiuZhenKH || patient.identity === ShenFenZH)
        .map(({ id, department, time, doctor, record }) => ({
          JiuZhenID: id,
          JiuZhenKS: department,
          JiuZhenRQ: minuteText(time),
          JiuZhenYS: doctor.name,
          ZhenDuanList: record.yiShengJZAList?.map(({ ZhenDuanMC, ICD10 }) => ({ ZhenDuanMC, ICD: ICD10 })),
          yiShengJZS: record.yiShengJZS
        })),

    GetJiuZhenDJ: ({ JiuZhenID }, context) => recordsOf(JiuZhenID, context),

    /** Registers a record with the e-signature service, so that the doctor can sign it. */
    SynYWQRecipe({ urId, openId, hashValue }, { user, now }) {
      if (enrolmentOf(user, now).state !== '2' || openId !== `QM${user.id}`)
        return refuse('医生未开通电子签名')
      const uniqueId = `U${urId}`
      if (signingOf(user).records.has(uniqueId)) return refuse('处方编号重复')
      signingOf(user).records.set(uniqueId, { content: hashValue, isSigned: false })
      return { uniqueId }
    },

    /** Finishes a visit. Its record is stored as it was sent, but its prescriptions get a number and a state. */
    UpdateZhenJian(form: SaveForm, context) {
      const appointment =
        queue(context).find(({ id }) => id === form.YuYueJL.YuYueJLUID) ?? refuse('未找到预约记录')
      if (![0, 2, 4].includes(appointment.state)) return refuse('该问诊已结束')
      if (namedVisits(form).some(id => id && id !== appointment.visit?.id))
        return refuse('就诊记录与预约不符')
      // A consultation by chat alone ends without a record.
      if (form.YiShengJZSList.length) {
        checkContent(form)
        checkSignature(form, context)
      }
      const { id } = appointment.visit ?? accept(appointment, context.now)
      appointment.state = State.finished
      savedRecords(context.institution).set(id, {
        yiShengJZS: { ...form.YiShengJZSList[0], JieZhenUID: id },
        yiShengJZO: form.YiShengJZOList?.[0],
        yiShengJZAList: form.YiShengJZAList,
        yiShengJZP: form.YiShengJZPList?.[0],
        yiShengJZMList: form.YiShengJZMList.map(one => ({
          ...one,
          ChuFangID: one.ChuFangID || nextSerial(context.institution),
          YiShengZT: '1'
        })),
        yiShengJZE: form.YiShengJZE
      })
    }
  }
})
