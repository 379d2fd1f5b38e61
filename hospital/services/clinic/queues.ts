import type { ClinicPatientRow, EarlierPrescriptions } from '../../../src/script/rows/clinic'
import { dayText } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import {
  acceptAppointment,
  appointmentsOf,
  createAppointment,
  AppointmentState
} from '../../world/clinic/appointments'
import { outpatientCases } from '../../world/clinic/data/outpatientCases'
import { outpatientsOf, inPersonVisitsOf, selfPayingCategory } from '../../world/clinic/outpatients'
import { toAppointmentRow, toOutpatientRow, toPatientProfile } from '../../world/clinic/rows'

const PAGE_SIZE = 20

const appointmentQueueOf = ({ institution, user, now }: Context) => appointmentsOf(institution, user, now)

function findBookedAppointment(id: string, context: Context) {
  const appointment = appointmentQueueOf(context).find(one => one.id === id) ?? refuse('未找到预约记录')
  return appointment.state === AppointmentState.booked ? appointment : refuse('该预约已处理，请刷新列表')
}

const createInPersonRows = ({ institution, user }: Context, isBooking: boolean) =>
  inPersonVisitsOf(institution, user)
    .filter(one => one.isBooking === isBooking)
    .map(toOutpatientRow)

export default defineActions({
  'API_YiDongZJ.svc': {
    GetYuYueJL: ({ YuYueKSID, ZiXunFS, DangQianYe }, context) =>
      appointmentQueueOf(context)
        .filter(({ department }) => !YuYueKSID || department.id === YuYueKSID)
        .filter(({ requestKind: kind }) => !ZiXunFS || kind === ZiXunFS)
        .slice((DangQianYe - 1) * PAGE_SIZE, DangQianYe * PAGE_SIZE)
        .map(one => toAppointmentRow(one, context.addressOf)),

    SaveYiShengJZForBR({ YuYueJLUID, JieZhenKSID }, context) {
      if (!JieZhenKSID) return refuse('请先设置坐诊科室')
      return {
        GuaHaoID: acceptAppointment(findBookedAppointment(YuYueJLUID, context), context.now).registrationId
      }
    },

    UpdateYuYueJL({ YuYueJLUID }, context) {
      findBookedAppointment(YuYueJLUID, context).state = AppointmentState.refused
    },

    GetMenZhenBRList: (_, context) => createInPersonRows(context, false),
    GetMenZhenYYBRList: (_, context) => createInPersonRows(context, true),

    GetBingRenXXList: (_, context): ClinicPatientRow[] =>
      [...new Set(appointmentQueueOf(context).flatMap(({ visit, patient }) => (visit ? patient : [])))].map(
        patient => ({
          BingRenXM: patient.name,
          JiuZhenKH: patient.cardNumber,
          ShenFenZH: patient.identity
        })
      ),

    /** Finds files by identity number or card. */
    GetBingRenDA: ({ ShenFenZH }, { institution }) =>
      outpatientsOf(institution)
        .filter(({ identity, cardNumber }) => ShenFenZH === identity || ShenFenZH === cardNumber)
        .map(toPatientProfile),

    AddBingRenDA({ BingRenXM, ShouJiHao, ShenFenZH, SheBaoKH }, { institution }) {
      const outpatients = outpatientsOf(institution)
      if (!BingRenXM) return refuse('请填写姓名')
      if (outpatients.some(({ cardNumber }) => cardNumber === SheBaoKH)) return refuse('该卡号已建档')
      outpatients.push({
        id: String(700001 + outpatients.length),
        name: BingRenXM,
        sex: ShenFenZH.at(-2) % 2 ? '男' : '女',
        age: '',
        identity: ShenFenZH,
        cardNumber: SheBaoKH || String(80000001 + outpatients.length),
        phone: ShouJiHao,
        category: selfPayingCategory,
        openId: '',
        outpatientCase: outpatientCases[0]
      })
    },

    /** Accepts a patient who has no appointment. */
    SaveYiShengJZ({ BingRenID, JieZhenKSID, JieZhenKSMC }, context) {
      const { institution, user, now } = context
      const patient =
        outpatientsOf(institution).find(({ id }) => id === BingRenID) ?? refuse('未找到病人档案')
      if (!JieZhenKSID) return refuse('请先设置坐诊科室')
      const queue = appointmentQueueOf(context)
      const appointment = createAppointment(queue.length, user, patient, now)
      acceptAppointment(appointment, now)
      queue.unshift({
        ...appointment,
        requestKind: null,
        department: { id: JieZhenKSID, name: JieZhenKSMC }
      })
    }
  },

  'API_YiDongZJForBR.svc': {
    /** The visit that `ShiFouZJYC` names, or for "1" the latest. Without a card number, it may be anybody's. */
    GetJiuZhenJLAXX({ JiuZhenKH, ShiFouZJYC }, { institution }): EarlierPrescriptions[] {
      const patient = outpatientsOf(institution).find(
        ({ cardNumber, earlierVisit }) =>
          (!JiuZhenKH || cardNumber === JiuZhenKH) &&
          earlierVisit &&
          ['1', earlierVisit.id].includes(ShiFouZJYC)
      )
      if (!patient?.earlierVisit) return []
      const YiShengJZMXList = patient.outpatientCase.longTermDrugs!.map(drug => {
        const [YaoPinMC, YaoPinGG, ShuLiang, DanWei, GeiYaoFSMC, PinCiMC, YiCiJL, YiCiJLDW] = drug
        return { YaoPinMC, YaoPinGG, ShuLiang, DanWei, GeiYaoFSMC, PinCiMC, YiCiJL, YiCiJLDW }
      })
      return [{ JiuZhenRQ: dayText(patient.earlierVisit.date), yiShengJZMList: [{ YiShengJZMXList }] }]
    }
  }
})
