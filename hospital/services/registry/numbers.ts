import type {
  BookedSlot,
  BookableDepartment,
  DoctorDetails,
  FreeSlot,
  ScheduleRow
} from '../../../src/script/rows/booking'
import { defineActions, refuse, type Context } from '../../service'
import {
  clinicDepartmentsOf,
  clinicSessionsOn,
  findFreeSlots,
  hasSlotBegun,
  issueTicket,
  activeTicketsFor,
  ticketsOf
} from '../../world/alliance/schedules'
import { illnesses } from '../../world/data/illnesses'
import { illnessNamed, type IllnessName } from '../../world/illness'
import type { Institution } from '../../world/institution'
import { pictureAddressOf } from '../../world/settings'
import type { Staff } from '../../world/staff'

const findInstitution = ({ hospital }: Context, JIGOUDM: string) =>
  hospital.world.institution(JIGOUDM || refuse('机构代码不能为空'))

function findClinicSessions(institution: Institution, KESHIDM: string, day: string) {
  const department = clinicDepartmentsOf(institution).find(({ id }) => id === KESHIDM)
  return department ? clinicSessionsOn(institution, department, day) : []
}
const findClinicSession = (institution: Institution, { KESHIDM, RIQI, YISHENGDM }: Record<string, string>) =>
  findClinicSessions(institution, KESHIDM, RIQI).find(({ doctorNumber }) => doctorNumber === YISHENGDM)

function specialtyOf({ department }: Staff) {
  const treatedIllnesses = (Object.keys(illnesses) as IllnessName[]).filter(name =>
    illnessNamed(name).departments?.includes(department.name)
  )
  return `${treatedIllnesses.slice(0, 3).join('、') || `${department.name}常见病`}的诊治`
}

export default defineActions({
  'API_MenZhenZZ.svc': {
    GetGuaHaoKSXX: ({ JIGOUDM }, context): BookableDepartment[] =>
      clinicDepartmentsOf(findInstitution(context, JIGOUDM)).map(({ id, name }) => ({
        KESHIDM: id,
        KESHIMC: name
      })),

    GetYiYuanPBXX({ JIGOUDM, KESHIDM, PAIBANRQ }, context): ScheduleRow[] {
      const institution = findInstitution(context, JIGOUDM)
      return findClinicSessions(institution, KESHIDM, PAIBANRQ).flatMap(session => {
        const { id, doctor, day } = session
        const futureSlots = findFreeSlots(institution, session).filter(
          slot => !hasSlotBegun(day, slot, context.now)
        )
        // A doctor's morning and afternoon are two rows.
        const shiftsByRow = doctor ? session.shifts.map(shift => [shift]) : [session.shifts]
        const freeCountText = (shifts: number[], shift: number) =>
          String(shifts.includes(shift) ? futureSlots.filter(slot => slot.shift === shift).length : -1)
        return shiftsByRow.map(shifts => ({
          YISHENGDM: doctor?.staffNumber ?? null,
          YISHENGXM: doctor?.name ?? null,
          YISHENGZC: doctor?.title ?? '普通门诊',
          YISHENGTX: doctor ? pictureAddressOf(doctor, context.addressOf) : null,
          YISHENGSC: doctor ? specialtyOf(doctor) : 'null',
          SHANGWUHYSYS: freeCountText(shifts, 1),
          XIAWUHYSYS: freeCountText(shifts, 2),
          ZHENLIAOF: session.fee.toFixed(2),
          ZHENLIAOJSF: session.surcharge.toFixed(2),
          YIZHOUPBID: id,
          DANGTIANPBID: doctor ? `${id}${day.replaceAll('-', '')}-${shifts[0]}` : null
        }))
      })
    },

    GetYiShengXQ({ YiShengGH, YiYuanID }, context): DoctorDetails[] {
      const institution = findInstitution(context, YiYuanID)
      const doctor = institution.findPerson(YiShengGH)
      if (!doctor) return []
      const YiShengJS = `${institution.name}${doctor.department.name}${doctor.title}，长期从事临床与教学工作，定期到医联体社区坐诊。`
      return [{ YiShengSC: specialtyOf(doctor), YiShengJS }]
    },

    /** Free numbers, including those whose time has passed. */
    GetGuaHaoHYXX(params, context): FreeSlot[] {
      const institution = findInstitution(context, params.JIGOUDM)
      const session = findClinicSession(institution, params)
      if (!session) return []
      return findFreeSlots(institution, session).map(({ queueNumber: number, shift, timeRange }) => ({
        JIUZHENSJ: timeRange,
        RIQI: session.day,
        GUAHAOXH: String(number),
        GUAHAOBC: String(shift),
        GUAHAOLB: session.doctor ? '4' : '1'
      }))
    },

    SaveGuaHaoYY(params, context): BookedSlot[] {
      const { JIGOUDM, GUAHAOXH, ZHENGJIANHM: identity, XINGMING: name } = params
      const institution = findInstitution(context, JIGOUDM)
      const session = findClinicSession(institution, params) ?? refuse('未找到排班信息')
      const slot = findFreeSlots(institution, session).find(
        ({ queueNumber: number }) => number === Number(GUAHAOXH)
      )
      if (!slot || hasSlotBegun(session.day, slot, context.now))
        return refuse('该号源已被预约或已过期，请重新选择')
      if (session.doctor && !params.DANGTIANPBID.endsWith(`-${slot.shift}`)) refuse('号源与排班不符')
      if (!identity || !name) refuse('患者姓名和证件号码不能为空')
      if (activeTicketsFor(institution, session).some(ticket => ticket.identity === identity))
        refuse('该患者已预约过当天的这个门诊')
      const booking = { session, slot, identity, name, createdAt: context.now, bookedBy: context.user }
      const { password } = issueTicket(institution, booking)
      return [{ GUAHAOXH: String(slot.queueNumber), QUHAOMM: password }]
    },

    SaveGuaHaoYYTH({ JIGOUDM, ZHENGJIANHM, XINGMING, QUHAOMM }, context) {
      const ticket = ticketsOf(findInstitution(context, JIGOUDM)).find(
        ({ identity, name, password }) =>
          (ZHENGJIANHM ? identity === ZHENGJIANHM : name === XINGMING) && password === String(QUHAOMM)
      )
      if (!ticket || ticket.isReturned) return refuse('未找到可退的预约')
      ticket.isReturned = true
    }
  }
})
