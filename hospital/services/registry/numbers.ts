import type {
  BookedNumber,
  BookableDepartment,
  DoctorDetails,
  FreeNumber,
  ScheduleRow
} from '../../../src/script/rows/booking'
import { defineActions, refuse, type Context } from '../../service'
import {
  clinicDepartments,
  clinicsOn,
  freePlaces,
  hasBegun,
  issueTicket,
  ticketsFor,
  ticketsOf
} from '../../world/alliance/schedules'
import { illnesses } from '../../world/data/illnesses'
import { illnessNamed, type IllnessName } from '../../world/illness'
import type { Institution } from '../../world/institution'
import { pictureOf } from '../../world/settings'
import type { Staff } from '../../world/staff'

const requestedInstitution = ({ hospital }: Context, JIGOUDM: string) =>
  hospital.world.institution(JIGOUDM || refuse('机构代码不能为空'))

function clinicsAt(institution: Institution, KESHIDM: string, day: string) {
  const department = clinicDepartments(institution).find(({ id }) => id === KESHIDM)
  return department ? clinicsOn(institution, department, day) : []
}
const clinicOf = (institution: Institution, { KESHIDM, RIQI, YISHENGDM }: Record<string, string>) =>
  clinicsAt(institution, KESHIDM, RIQI).find(({ code }) => code === YISHENGDM)

function specialty({ department }: Staff) {
  const treated = (Object.keys(illnesses) as IllnessName[]).filter(name =>
    illnessNamed(name).wards?.includes(department.name)
  )
  return `${treated.slice(0, 3).join('、') || `${department.name}常见病`}的诊治`
}

export default defineActions({
  'API_MenZhenZZ.svc': {
    GetGuaHaoKSXX: ({ JIGOUDM }, context): BookableDepartment[] =>
      clinicDepartments(requestedInstitution(context, JIGOUDM)).map(({ id, name }) => ({
        KESHIDM: id,
        KESHIMC: name
      })),

    GetYiYuanPBXX({ JIGOUDM, KESHIDM, PAIBANRQ }, context): ScheduleRow[] {
      const institution = requestedInstitution(context, JIGOUDM)
      return clinicsAt(institution, KESHIDM, PAIBANRQ).map(clinic => {
        const { id, doctor, day, shifts } = clinic
        const free = freePlaces(institution, clinic).filter(place => !hasBegun(day, place, context.now))
        const freeIn = (shift: 1 | 2) =>
          String(shifts.includes(shift) ? free.filter(place => place.shift === shift).length : -1)
        return {
          YISHENGDM: doctor?.number ?? null,
          YISHENGXM: doctor?.name ?? null,
          YISHENGZC: doctor?.title ?? '普通门诊',
          YISHENGTX: doctor ? pictureOf(doctor, context.address) : null,
          YISHENGSC: doctor ? specialty(doctor) : 'null',
          SHANGWUHYSYS: freeIn(1),
          XIAWUHYSYS: freeIn(2),
          ZHENLIAOF: clinic.fee.toFixed(2),
          ZHENLIAOJSF: clinic.surcharge.toFixed(2),
          YIZHOUPBID: id,
          DANGTIANPBID: doctor ? `${id}${day.replaceAll('-', '')}` : null
        }
      })
    },

    GetYiShengXQ({ YiShengGH, YiYuanID }, context): DoctorDetails[] {
      const institution = requestedInstitution(context, YiYuanID)
      const doctor = institution.person(YiShengGH)
      if (!doctor) return []
      const YiShengJS = `${institution.name}${doctor.department.name}${doctor.title}，长期从事临床与教学工作，定期到医联体社区坐诊。`
      return [{ YiShengSC: specialty(doctor), YiShengJS }]
    },

    /** Free numbers, including those whose time has passed. */
    GetGuaHaoHYXX(params, context): FreeNumber[] {
      const institution = requestedInstitution(context, params.JIGOUDM)
      const clinic = clinicOf(institution, params)
      if (!clinic) return []
      return freePlaces(institution, clinic).map(({ number, shift, time }) => ({
        JIUZHENSJ: time,
        RIQI: clinic.day,
        GUAHAOXH: String(number),
        GUAHAOBC: String(shift),
        GUAHAOLB: clinic.doctor ? '4' : '1'
      }))
    },

    SaveGuaHaoYY(params, context): BookedNumber[] {
      const { JIGOUDM, GUAHAOXH, ZHENGJIANHM: identity, XINGMING: name } = params
      const institution = requestedInstitution(context, JIGOUDM)
      const clinic = clinicOf(institution, params) ?? refuse('未找到排班信息')
      const place = freePlaces(institution, clinic).find(({ number }) => number === Number(GUAHAOXH))
      if (!place || hasBegun(clinic.day, place, context.now))
        return refuse('该号源已被预约或已过期，请重新选择')
      if (!identity || !name) refuse('患者姓名和证件号码不能为空')
      if (ticketsFor(institution, clinic).some(ticket => ticket.identity === identity))
        refuse('该患者已预约过当天的这个门诊')
      const booked = { clinic, place, identity, name, made: context.now, by: context.user }
      const { password } = issueTicket(institution, booked)
      return [{ GUAHAOXH: String(place.number), QUHAOMM: password }]
    },

    SaveGuaHaoYYTH({ JIGOUDM, ZHENGJIANHM, XINGMING, QUHAOMM }, context) {
      const ticket = ticketsOf(requestedInstitution(context, JIGOUDM)).find(
        ({ identity, name, password }) =>
          (ZHENGJIANHM ? identity === ZHENGJIANHM : name === XINGMING) && password === String(QUHAOMM)
      )
      if (!ticket || ticket.isReturned) return refuse('未找到可退的预约')
      ticket.isReturned = true
    }
  }
})
