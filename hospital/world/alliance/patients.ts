import { communityIds, hospitalIds } from '../../institutions'
import { memoize } from '../../memoize'
import { Random } from '../../random'
import type { World } from '..'
import type { Patient } from '../patient'
import type { Institution } from '../institution'
import { inventBirthDate, inventIdentityNumber, inventName, type Sex } from '../people'
import { hospitalIdsServing } from './communities'

export interface Person {
  name: string
  sex: Sex
  /** As it was entered. */
  age: string
  identity: string
  phone: string
  /** Number of the card for the clinic. */
  cardNumber: string
  address: string
  contactName: string
  relation: string
  contactPhone: string
  /** Ids of disease tags in the order of choosing. */
  tagIds: string[]
}

/** Somebody in the registry of a community clinic or hospital. */
export interface RegisteredPatient extends Person {
  /** The code of the clinic or hospital, "-" and a number. */
  id: string
  institutionId: string
  isFollowed: boolean
  /** Removed patients are kept, because bookings refer to them. */
  isRemoved: boolean
}

const streets = ['槐荫路', '溪口街', '东门大街', '清波巷', '望湖路', '桂花新村', '滨江路']
const tagPatterns = [/高血压/, /糖尿病/, /冠心病|心绞痛|心肌梗死/, /精神/, /肿瘤|癌|白血病/]

export const tagIdsFor = (illnesses: string[]) =>
  tagPatterns.flatMap((pattern, tagId) =>
    illnesses.some(illness => pattern.test(illness)) ? `${tagId}` : []
  )

export function inventHousehold(random: Random, age: number) {
  const hasContact = random.chance(0.8)
  const relation = age < 25 ? '父母' : age < 60 ? '配偶' : '子女'
  return {
    cardNumber: `K${random.digits(8)}`,
    address: `云溪市${random.pick(streets)}${random.integer(1, 180)}号${random.integer(1, 6)}0${random.integer(1, 4)}室`,
    contactName: hasContact ? inventName(random, random.pick(['男', '女']), new Date(1985, 0)) : '',
    relation: hasContact ? relation : '',
    contactPhone: hasContact ? `162${random.digits(8)}` : ''
  }
}

export function personOf(patient: Patient): Person {
  const { name, sex, age, birth, identity, phone, empi, problems, admittedAt } = patient
  const householdFields = inventHousehold(
    new Random(`home ${empi}`),
    admittedAt.getFullYear() - birth.getFullYear()
  )
  return {
    name,
    sex,
    age,
    identity,
    phone,
    tagIds: tagIdsFor(problems.map(({ illness }) => illness)),
    ...householdFields
  }
}

/** Invents an adult who is not in hospital, and was registered two years ago. Most have a chronic illness. */
function inventPerson(random: Random, now: Date): Person {
  const sex = random.pick(['男', '女'] as const)
  const age = random.integer(36, 86)
  const birth = inventBirthDate(random, age, now)
  return {
    name: inventName(random, sex, birth),
    sex,
    age: String(age - 2),
    identity: inventIdentityNumber(random, sex, birth),
    phone: `163${random.digits(8)}`,
    tagIds: [0.5, 0.3, 0.15, 0.03, 0.04, 0.1].flatMap((share, tagId) =>
      random.chance(share) ? `${tagId}` : []
    ),
    ...inventHousehold(random, age)
  }
}

const storedRegistryOf = memoize((_: Institution) => [] as RegisteredPatient[])

/** Everybody ever registered at a clinic or hospital. The first forty are people at home, the next eight inpatients. */
export function registryOf(world: World, institutionId: string): RegisteredPatient[] {
  if (![...communityIds, ...hospitalIds].includes(institutionId)) return []
  const institution = world.institution(institutionId)
  const registry = storedRegistryOf(institution)
  if (registry.length) return registry
  const random = new Random(`registry ${institutionId}`)
  const adults = world
    .institution(hospitalIdsServing(institutionId)[0])
    .inpatients.filter(({ birth }) => institution.worldStart.getFullYear() - birth.getFullYear() > 35)
  const firstIndex = random.integer(0, 9)
  const inpatients = adults.filter((_, index) => index % 25 === firstIndex).slice(0, 8)
  const peopleAtHome = Array.from({ length: 40 }, () => inventPerson(random, institution.worldStart))
  for (const person of [...peopleAtHome, ...inpatients.map(personOf)])
    addToRegistry(registry, institutionId, person, random.chance(0.15))
  return registry
}

export function addToRegistry(
  registry: RegisteredPatient[],
  institutionId: string,
  person: Person,
  isFollowed = false
) {
  registry.push({
    ...person,
    id: `${institutionId}-${1001 + registry.length}`,
    institutionId,
    isFollowed,
    isRemoved: false
  })
}

export const findRegisteredPatient = (world: World, id = '') =>
  registryOf(world, id.split('-')[0]).find(patient => patient.id === id)
