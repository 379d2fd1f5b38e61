import { communityIds, hospitalIds } from '../../institutions'
import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import type { World } from '..'
import type { Inpatient } from '../inpatient'
import type { Institution } from '../institution'
import { birthOf, identityNumber, personName, type Sex } from '../people'
import { hospitalsServing } from './communities'

export interface Person {
  name: string
  sex: Sex
  /** As it was entered. */
  age: string
  identity: string
  phone: string
  /** Number of the card for the clinic. */
  card: string
  address: string
  contact: string
  relation: string
  contactPhone: string
  /** Ids of disease tags in the order of choosing. */
  tags: string[]
}

/** Somebody in the registry of a community clinic or hospital. */
export interface RegistryPatient extends Person {
  /** The code of the clinic, "-" and a number. */
  id: string
  clinic: string
  isFollowed: boolean
  /** Removed patients are kept, because bookings refer to them. */
  isRemoved: boolean
}

const streets = ['槐荫路', '溪口街', '东门大街', '清波巷', '望湖路', '桂花新村', '滨江路']
const tagSigns = [/高血压/, /糖尿病/, /冠心病|心绞痛|心肌梗死/, /精神/, /肿瘤|癌|白血病/]

export const tagsFor = (illnesses: string[]) =>
  tagSigns.flatMap((sign, id) => (illnesses.some(illness => sign.test(illness)) ? `${id}` : []))

export function household(random: Random, age: number) {
  const hasContact = random.chance(0.8)
  const relation = age < 25 ? '父母' : age < 60 ? '配偶' : '子女'
  return {
    card: `K${random.digits(8)}`,
    address: `云溪市${random.pick(streets)}${random.whole(1, 180)}号${random.whole(1, 6)}0${random.whole(1, 4)}室`,
    contact: hasContact ? personName(random, random.pick(['男', '女']), new Date(1985, 0)) : '',
    relation: hasContact ? relation : '',
    contactPhone: hasContact ? `162${random.digits(8)}` : ''
  }
}

export function personOf(patient: Inpatient): Person {
  const { name, sex, age, birth, identity, phone, empi, problems, admitted } = patient
  const home = household(new Random(`home ${empi}`), admitted.getFullYear() - birth.getFullYear())
  return { name, sex, age, identity, phone, tags: tagsFor(problems.map(({ illness }) => illness)), ...home }
}

/** Invents an adult who is not in hospital. Most have a chronic illness. */
function inventPerson(random: Random, now: Date): Person {
  const sex = random.pick(['男', '女'] as const)
  const age = random.whole(36, 86)
  const birth = birthOf(random, age, now)
  return {
    name: personName(random, sex, birth),
    sex,
    age: String(age),
    identity: identityNumber(random, sex, birth),
    phone: `163${random.digits(8)}`,
    tags: [0.5, 0.3, 0.15, 0.03, 0.04, 0.1].flatMap((share, id) => (random.chance(share) ? `${id}` : [])),
    ...household(random, age)
  }
}

const registries = oncePer((_: Institution) => [] as RegistryPatient[])

/** Everybody ever registered at the clinic. The first forty are people at home, the next eight inpatients. */
export function registryOf(world: World, clinic: string): RegistryPatient[] {
  if (![...communityIds, ...hospitalIds].includes(clinic)) return []
  const institution = world.institution(clinic)
  const registry = registries(institution)
  if (registry.length) return registry
  const random = new Random(`registry ${clinic}`)
  const adults = world
    .institution(hospitalsServing(clinic)[0])
    .inpatients.filter(({ birth }) => institution.began.getFullYear() - birth.getFullYear() > 35)
  const first = random.whole(0, 9)
  const inWards = adults.filter((_, place) => place % 25 === first).slice(0, 8)
  const atHome = Array.from({ length: 40 }, () => inventPerson(random, institution.began))
  for (const person of [...atHome, ...inWards.map(personOf)])
    addToRegistry(registry, clinic, person, random.chance(0.15))
  return registry
}

export function addToRegistry(
  registry: RegistryPatient[],
  clinic: string,
  person: Person,
  isFollowed = false
) {
  registry.push({
    ...person,
    id: `${clinic}-${1001 + registry.length}`,
    clinic,
    isFollowed,
    isRemoved: false
  })
}

export const registryPatient = (world: World, id = '') =>
  registryOf(world, id.split('-')[0]).find(patient => patient.id === id)
