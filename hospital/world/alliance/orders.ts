import type { RegistryPatient } from '../../../src/script/rows/registry'
import type { ServiceValue } from '../../../src/script/serviceValue'
import { addDays, atHour } from '../../dates'
import { communityIds, defaultHospitalId, institutionProfileOf } from '../../institutions'
import { Random } from '../../random'
import type { Context } from '../../service'
import type { World } from '..'
import { ageText, birthDateIn } from '../people'
import type { Staff } from '../staff'
import { institutionIdFor, hospitalIdsServing } from './communities'
import { toPersonRow } from './patientRows'
import { registryOf } from './patients'

/** An exam or a bed that a doctor requests for a patient. */
export interface AllianceOrder {
  /** The clinic or hospital whose doctor made the order. */
  senderId: string
  /** Name of the institution for which the doctor ordered. A hospital's doctor may order for a community. */
  applyingInstitutionName: string
  doctorName: string
  /** The institution that receives the order. */
  receiverId: string
  createdAt: Date
  /** As entered in the form. */
  patient: Partial<RegistryPatient> & { LianXiRDH?: ServiceValue }
  diagnosis: string
}

export function createAllianceOrder(
  { user, now }: Context,
  receiverId: string,
  diagnosis: string,
  patient: AllianceOrder['patient']
): AllianceOrder {
  const senderId = institutionIdFor(user)
  return {
    senderId,
    applyingInstitutionName: institutionProfileOf(senderId).name,
    doctorName: user.name,
    receiverId,
    createdAt: now,
    patient,
    diagnosis
  }
}

/** A hospital also sees the orders that it has received. */
export const isOrderVisibleTo = ({ senderId, receiverId }: AllianceOrder, user: Staff) =>
  senderId === institutionIdFor(user) || (!user.communityId && receiverId === user.hospitalId)

/** `ChaXunSJD` "0" means made this week, "1" made this month. */
export function isInPeriod({ createdAt }: { createdAt: Date }, ChaXunSJD: string | undefined, now: Date) {
  if (ChaXunSJD === '0') return createdAt >= atHour(addDays(now, -((now.getDay() + 6) % 7)), 0)
  return ChaXunSJD !== '1' || createdAt >= new Date(now.getFullYear(), now.getMonth())
}

/** Midnight of "yyyy-MM-dd"; undefined for any other text. */
export const parseOptionalDay = (text = '') =>
  /^\d{4}-\d\d-\d\d$/.test(text) ? new Date(`${text}T00:00`) : undefined

const doctorNameByClinic: Record<string, string> = { '9101': '何小满', '9102': '陆文清', '9103': '宋青禾' }

/**
 * Orders of the communities in the last weeks, the oldest first: `count` from the first community, half as many from
 * each other one. The two oldest orders of each are for inpatients, who have a record.
 */
export function createSampleOrders(
  world: World,
  seedName: string,
  count: number,
  firstPatientIndex = 0
): AllianceOrder[] {
  const random = new Random(`orders ${seedName}`)
  const { worldStart } = world.institution(defaultHospitalId)
  const orders = communityIds.flatMap((clinicId, clinicIndex) => {
    const registry = registryOf(world, clinicId)
    const hospitalIds = hospitalIdsServing(clinicId)
    const orderCount = clinicIndex ? count / 2 : count
    return Array.from({ length: orderCount }, (_, orderIndex): AllianceOrder => {
      const patient =
        registry[
          orderIndex < orderCount - 2 ? orderIndex * 2 + firstPatientIndex : 40 + orderCount - orderIndex
        ]
      return {
        senderId: clinicId,
        applyingInstitutionName: institutionProfileOf(clinicId).name,
        doctorName: doctorNameByClinic[clinicId],
        receiverId:
          orderIndex % 4 === 2 && orderIndex < orderCount - 2 ? random.pick(hospitalIds) : hospitalIds[0],
        createdAt: addDays(worldStart, -((orderIndex + random.between(0.3, 1)) ** 2 / orderCount ** 2) * 24),
        patient: {
          ...toPersonRow(patient),
          NianLing: ageText(birthDateIn(patient.identity), worldStart),
          LianXiRDH: patient.contactPhone
        },
        diagnosis: ''
      }
    })
  })
  return orders.sort((a, b) => a.createdAt.getTime() - b.createdAt.getTime())
}
