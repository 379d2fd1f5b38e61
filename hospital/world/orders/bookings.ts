import type { RegistrationRow } from '../../../src/script/rows/ordering'
import { addDays, atHour, dayText, timeText } from '../../dates'
import { oncePerPair } from '../../oncePer'
import { addApplication, admissions } from '../admission/admissions'
import { ownPatientsOf } from '../alliance/ownPatients'
import { personRow } from '../alliance/patientRows'
import {
  clinicDepartments,
  clinicsOn,
  freePlaces,
  hasBegun,
  issueTicket,
  ticketsOf
} from '../alliance/schedules'
import { hasWard } from '../departments'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import type { World } from '..'

const outpatientWith = (institution: Institution, doctor: Staff, diagnosisTag: string) =>
  ownPatientsOf(institution, doctor).findLast(
    ({ isInHospital, tags }) => !isInHospital && tags.includes(diagnosisTag)
  )

/** Samples: the tag of a patient's illness, the department, the diagnosis, and in how many days. */
const samples = [
  ['0', '心血管内科', '高血压3级，血压控制不佳', -6],
  ['1', '内分泌科', '2型糖尿病，血糖控制不佳', 3]
] as const

const addSampleTickets = oncePerPair((institution: Institution, doctor: Staff) => {
  for (const [tag, field, , days] of samples) {
    const patient = outpatientWith(institution, doctor, tag)
    const department = clinicDepartments(institution).find(({ name }) => name === field)!
    const clinic = [days, days + 1]
      .flatMap(day => clinicsOn(institution, department, dayText(addDays(institution.began, day))))
      .find(one => freePlaces(institution, one).length)
    if (!patient || !clinic) continue
    const [place] = freePlaces(institution, clinic)
    const made = addDays(institution.began, Math.min(days, 0) - 1)
    const { identity, name } = patient
    issueTicket(institution, { clinic, place, identity, name, made, by: doctor })
  }
})

/** Clinic appointments that a doctor has booked at their own hospital and not cancelled, the newest first. */
export function registrationRows(institution: Institution, doctor: Staff, now: Date): RegistrationRow[] {
  addSampleTickets(institution, doctor)
  return ticketsOf(institution)
    .filter(({ by, isReturned }) => by === doctor && !isReturned)
    .sort((a, b) => b.made.getTime() - a.made.getTime())
    .map(({ clinic, place, identity, name, password, made }) => {
      const patient = ownPatientsOf(institution, doctor).find(one => one.identity === identity)
      return {
        BINGRENXM: name,
        BINGRENNL: patient ? parseInt(patient.age) : null,
        BINGRENXB: patient?.sex ?? null,
        ZHENGJIANHM: identity,
        JIUZHENKH: patient?.card ?? null,
        JiuZhenKH: patient?.card ?? null,
        KESHIMC: clinic.department.name,
        YISHENGXM: clinic.doctor?.name ?? null,
        JIUZHENRQ: clinic.day,
        JIUZHENSJD: place.time,
        GUAHAOSJ: timeText(made),
        GUAHAOXH: String(place.number),
        QUHAOMM: password,
        ShiFouKQX: Number(!hasBegun(clinic.day, place, now))
      }
    })
}

const addSampleBeds = oncePerPair((world: World, doctor: Staff) => {
  const institution = world.institution(doctor.hospital)
  for (const [tag, field, diagnosis, days] of samples) {
    const patient = outpatientWith(institution, doctor, tag)
    const department = institution.departments.filter(hasWard).find(({ name }) => name === field)!
    const made = addDays(institution.began, Math.min(days, 0) - 1)
    if (!patient) continue
    addApplication(world, {
      home: institution.id,
      hospital: institution.id,
      applicant: institution.name,
      doctor: doctor.name,
      made,
      patient: personRow(patient),
      diagnosis,
      isReferral: false,
      day: atHour(addDays(institution.began, days), 0),
      ward: department.ward.name,
      department: department.name,
      departmentId: department.id,
      caseRecord: '',
      isSeen: true,
      decision:
        days < 0 ? { isConfirmed: true, by: '住院服务中心', at: made, bed: '12', remark: '' } : undefined,
      inHouse: { by: doctor, JiZhenBZ: '0', RiJianBF: days < 0 ? '0' : '1', VIPBF: '0', QiangZhiZF: '0' }
    })
  }
})

/** The beds that a doctor has booked and not cancelled, the newest first. */
export function bedsBy(world: World, doctor: Staff) {
  addSampleBeds(world, doctor)
  return admissions(world)
    .filter(({ inHouse, isCancelled }) => inHouse?.by === doctor && !isCancelled)
    .sort((a, b) => b.made.getTime() - a.made.getTime())
}
