import type { ClinicPatientRow, PreviousVisit } from '../../../src/script/rows/clinic'
import { dayText } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import { accept, appointmentsOf, newAppointment, State } from '../../world/clinic/appointments'
import { complaints } from '../../world/clinic/data/complaints'
import { outpatientsOf, registrationsOf, selfPaying } from '../../world/clinic/outpatients'
import { appointmentRow, outpatientRow, patientFile } from '../../world/clinic/rows'

const PAGE = 20

const queueOf = ({ institution, user, now }: Context) => appointmentsOf(institution, user, now)

function bookedAppointment(id: string, context: Context) {
  const appointment = queueOf(context).find(one => one.id === id) ?? refuse('未找到预约记录')
  return appointment.state === State.booked ? appointment : refuse('该预约已处理，请刷新列表')
}

const registered = ({ institution, user }: Context, isBooking: boolean) =>
  registrationsOf(institution, user)
    .filter(one => one.isBooking === isBooking)
    .map(outpatientRow)

export default defineActions({
  'API_YiDongZJ.svc': {
    GetYuYueJL: ({ YuYueKSID, ZiXunFS, DangQianYe }, context) =>
      queueOf(context)
        .filter(({ department }) => !YuYueKSID || department.id === YuYueKSID)
        .filter(({ kind }) => !ZiXunFS || kind === ZiXunFS)
        .slice((DangQianYe - 1) * PAGE, DangQianYe * PAGE)
        .map(one => appointmentRow(one, context.address)),

    SaveYiShengJZForBR({ YuYueJLUID, JieZhenKSID }, context) {
      if (!JieZhenKSID) return refuse('请先设置坐诊科室')
      return { GuaHaoID: accept(bookedAppointment(YuYueJLUID, context), context.now).registrationId }
    },

    UpdateYuYueJL({ YuYueJLUID }, context) {
      bookedAppointment(YuYueJLUID, context).state = State.refused
    },

    GetMenZhenBRList: (_, context) => registered(context, false),
    GetMenZhenYYBRList: (_, context) => registered(context, true),

    GetBingRenXXList: (_, context): ClinicPatientRow[] =>
      [...new Set(queueOf(context).flatMap(({ visit, patient }) => (visit ? patient : [])))].map(patient => ({
        BingRenXM: patient.name,
        JiuZhenKH: patient.card,
        ShenFenZH: patient.identity
      })),

    /** Finds files by identity number or card. */
    GetBingRenDA: ({ ShenFenZH }, { institution }) =>
      outpatientsOf(institution)
        .filter(({ identity, card }) => ShenFenZH === identity || ShenFenZH === card)
        .map(patientFile),

    AddBingRenDA({ BingRenXM, ShouJiHao, ShenFenZH, SheBaoKH }, { institution }) {
      const files = outpatientsOf(institution)
      if (!BingRenXM) return refuse('请填写姓名')
      if (files.some(({ card }) => card === SheBaoKH)) return refuse('该卡号已建档')
      files.push({
        id: String(700001 + files.length),
        name: BingRenXM,
        sex: ShenFenZH.at(-2) % 2 ? '男' : '女',
        age: '',
        identity: ShenFenZH,
        card: SheBaoKH || String(80000001 + files.length),
        phone: ShouJiHao,
        category: selfPaying,
        openId: '',
        complaint: complaints[0]
      })
    },

    /** Accepts a patient who has no appointment. */
    SaveYiShengJZ({ BingRenID, JieZhenKSID, JieZhenKSMC }, context) {
      const { institution, user, now } = context
      const patient =
        outpatientsOf(institution).find(({ id }) => id === BingRenID) ?? refuse('未找到病人档案')
      if (!JieZhenKSID) return refuse('请先设置坐诊科室')
      const queue = queueOf(context)
      const appointment = newAppointment(queue.length, user, patient, now)
      accept(appointment, now)
      queue.unshift({ ...appointment, kind: null, department: { id: JieZhenKSID, name: JieZhenKSMC } })
    }
  },

  'API_YiDongZJForBR.svc': {
    /** The visit that `ShiFouZJYC` names, or for "1" the latest. */
    GetJiuZhenJLAXX({ JiuZhenKH, ShiFouZJYC }, { institution }): PreviousVisit[] {
      const patient = outpatientsOf(institution).find(({ card }) => card === JiuZhenKH)
      if (!patient?.earlierVisit || !['1', patient.earlierVisit.id].includes(ShiFouZJYC)) return []
      const YiShengJZMXList = patient.complaint.drugs!.map(drug => {
        const [YaoPinMC, YaoPinGG, ShuLiang, DanWei, GeiYaoFSMC, PinCiMC, YiCiJL, YiCiJLDW] = drug
        return { YaoPinMC, YaoPinGG, ShuLiang, DanWei, GeiYaoFSMC, PinCiMC, YiCiJL, YiCiJLDW }
      })
      return [{ JiuZhenRQ: dayText(patient.earlierVisit.date), yiShengJZMList: [{ YiShengJZMXList }] }]
    }
  }
})
