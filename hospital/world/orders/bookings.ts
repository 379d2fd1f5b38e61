import type { RegistrationRow } from '../../../src/script/rows/ordering'
import { addDays, atHour, dayText, timeText } from '../../dates'
import { memoizePair } from '../../memoize'
import { addBedApplication, bedApplicationsOf } from '../admission/bedApplications'
import { ownPatientsOf } from '../alliance/ownPatients'
import { toPersonRow } from '../alliance/patientRows'
import {
  clinicDepartmentsOf,
  clinicSessionsOn,
  findFreeSlots,
  hasSlotBegun,
  issueTicket,
  ticketsOf
} from '../alliance/schedules'
import { hasWard } from '../departments'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import type { World } from '..'

const findOutpatient = (institution: Institution, doctor: Staff, tagId: string) =>
  ownPatientsOf(institution, doctor).findLast(
    ({ isInHospital, tagIds }) => !isInHospital && tagIds.includes(tagId)
  )

/** Samples: the tag of a patient's illness, the department, the diagnosis, and in how many days. */
const sampleBookings = [
  ['0', '心血管内科', '高血压3级，血压控制不佳', -6],
  ['1', '内分泌科', '2型糖尿病，血糖控制不佳', 3]
] as const

const addSampleTickets = memoizePair((institution: Institution, doctor: Staff) => {
  for (const [tagId, departmentName, , daysAhead] of sampleBookings) {
    const patient = findOutpatient(institution, doctor, tagId)
    const department = clinicDepartmentsOf(institution).find(({ name }) => name === departmentName)!
    const session = [daysAhead, daysAhead + 1]
      .flatMap(offset =>
        clinicSessionsOn(institution, department, dayText(addDays(institution.worldStart, offset)))
      )
      .find(item => findFreeSlots(institution, item).length)
    if (!patient || !session) continue
    const [slot] = findFreeSlots(institution, session)
    const createdAt = addDays(institution.worldStart, Math.min(daysAhead, 0) - 1)
    const { identity, name } = patient
    issueTicket(institution, { session, slot, identity, name, createdAt, bookedBy: doctor })
  }
})

/** Clinic appointments that a doctor has booked at their own hospital and not cancelled, the newest first. */
export function registrationRowsOf(institution: Institution, doctor: Staff, now: Date): RegistrationRow[] {
  addSampleTickets(institution, doctor)
  return ticketsOf(institution)
    .filter(({ bookedBy, isReturned }) => bookedBy === doctor && !isReturned)
    .sort((a, b) => b.createdAt.getTime() - a.createdAt.getTime())
    .map(({ session, slot, identity, name, password, createdAt }) => {
      const patient = ownPatientsOf(institution, doctor).find(ownPatient => ownPatient.identity === identity)
      return {
        BINGRENXM: name,
        BINGRENNL: patient ? parseInt(patient.age) : null,
        BINGRENXB: patient?.sex ?? null,
        ZHENGJIANHM: identity,
        JIUZHENKH: patient?.cardNumber ?? null,
        JiuZhenKH: patient?.cardNumber ?? null,
        KESHIMC: session.department.name,
        YISHENGXM: session.doctor?.name ?? null,
        JIUZHENRQ: session.day,
        JIUZHENSJD: slot.timeRange,
        GUAHAOSJ: timeText(createdAt),
        GUAHAOXH: String(slot.queueNumber),
        QUHAOMM: password,
        ShiFouKQX: Number(!hasSlotBegun(session.day, slot, now))
      }
    })
}

const addSampleBedBookings = memoizePair((world: World, doctor: Staff) => {
  const institution = world.institution(doctor.hospitalId)
  for (const [tagId, departmentName, diagnosis, daysAhead] of sampleBookings) {
    const patient = findOutpatient(institution, doctor, tagId)
    const department = institution.departments.filter(hasWard).find(({ name }) => name === departmentName)!
    const createdAt = addDays(institution.worldStart, Math.min(daysAhead, 0) - 1)
    if (!patient) continue
    addBedApplication(world, {
      senderId: institution.id,
      receiverId: institution.id,
      applyingInstitutionName: institution.name,
      doctorName: doctor.name,
      createdAt,
      patient: toPersonRow(patient),
      diagnosis,
      isReferral: false,
      day: atHour(addDays(institution.worldStart, daysAhead), 0),
      wardName: department.ward.name,
      departmentName: department.name,
      departmentId: department.id,
      caseRecordId: '',
      isSeen: true,
      decision:
        daysAhead < 0
          ? { isConfirmed: true, decidedBy: '住院服务中心', decidedAt: createdAt, bed: '12', remark: '' }
          : undefined,
      inHouseBooking: {
        bookedBy: doctor,
        JiZhenBZ: '0',
        RiJianBF: daysAhead < 0 ? '0' : '1',
        VIPBF: '0',
        QiangZhiZF: '0'
      }
    })
  }
})

/** The beds that a doctor has booked and not cancelled, the newest first. */
export function bedBookingsOf(world: World, doctor: Staff) {
  addSampleBedBookings(world, doctor)
  return bedApplicationsOf(world)
    .filter(({ inHouseBooking: inHouse, isCancelled }) => inHouse?.bookedBy === doctor && !isCancelled)
    .sort((a, b) => b.createdAt.getTime() - a.createdAt.getTime())
}
