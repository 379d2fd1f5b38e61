import type { Section } from '@/kit/visit/visitSections'
import { asText, type Loose } from '@/script/loose'
import type { ClinicVisitRecord, Fields, Subjective } from '@/script/rows/visit'
import { allergiesIn, missingAllergies } from '../../parts/allergies'
import { eachVersion, filled, isBlank, isSame, titles, type Versions } from './compare'

// What phone and hospital both know of a visit: all but the doctor's changes on the phone. It can be more than the hospital
// has written, as the words of the patient and what a repeat visit took over from the one that it builds on.

/** Texts and figures. Those that the patient has `said` may stand at the hospital without anybody having written them. */
function textsNow(
  { phone, hospital, before }: Versions<Fields<string>>,
  known: Fields<string>,
  said: Fields<string>
): Fields<string> {
  const isSaid = (texts: Fields<string>, field: string) => isSame(texts[field], said[field])
  const next = { ...phone, ...filled(hospital) }
  for (const field of Object.keys(titles)) {
    const isUnwritten = isBlank(hospital[field]) || (isSaid(hospital, field) && isSaid(before, field))
    if (!isBlank(before[field]) && !isSaid(before, field)) next[field] = hospital[field] ?? ''
    else if (isUnwritten && !isBlank(known[field] || phone[field])) next[field] = known[field]
  }
  return next
}

/**
 * An allergy goes only where the hospital had it `before`, and has taken it out. What the patient has `said` may have stood
 * there unwritten: nobody has taken that out who says nothing now, or has noted another allergy.
 */
function allergiesNow(hospital: Subjective, before: Subjective, known: Subjective, said: Subjective): string {
  const text = asText(hospital.GuoMinShi)
  // "否认青霉素过敏", but not "阿司匹林不耐受".
  const isDenied =
    /[无未否不没阴]/.test(text) && missingAllergies(said.GuoMinShi, '').every(word => text.includes(word))
  const isAdded = !isDenied && missingAllergies(text, said.GuoMinShi).length > 0
  const isUntouched = isBlank(hospital.GuoMinShi) || isAdded
  const noted = isUntouched && isSame(before.GuoMinShi, said.GuoMinShi) ? '' : before.GuoMinShi
  return allergiesIn(hospital.GuoMinShi, missingAllergies(known.GuoMinShi, noted).join('、'))
}

/** The visit as it was `known`, with what the hospital has written since. What that leaves open stays. */
export function knownNow(
  versions: Versions<ClinicVisitRecord>,
  known: ClinicVisitRecord,
  said: Subjective
): ClinicVisitRecord {
  const { hospital, before } = versions
  const texts = (name: 'S' | 'O' | 'P') =>
    textsNow(
      eachVersion<ClinicVisitRecord, Fields<string>>(versions, record => record[name]),
      known[name],
      said
    )
  const isOpen = (name: Section) => isBlank(hospital[name]) && isBlank(before[name])
  // Beside a new diagnosis, no drugs can mean that there are to be none.
  const isDiagnosed = isBlank(before.A) && !isBlank(hospital.A)
  const M = isOpen('M') && !isDiagnosed ? known.M : hospital.M
  const S = texts('S')
  const GuoMinShi = allergiesNow(hospital.S, before.S, known.S, said) || S.GuoMinShi
  return {
    S: { ...S, GuoMinShi },
    O: texts('O'),
    A: isOpen('A') ? known.A : hospital.A,
    P: texts('P'),
    M,
    E: hospital.E
  }
}

/** Without the allergies that the doctor has taken out and the hospital has never had: should it note them, they are news. */
export function withoutTakenOut(
  known: Subjective,
  { phone, before }: Versions<ClinicVisitRecord>
): Subjective {
  const isIn = (word: string, text: Loose) => !missingAllergies(word, text).length
  const words = missingAllergies(known.GuoMinShi, '')
  const left = words.filter(word => isIn(word, phone.S.GuoMinShi) || isIn(word, before.S.GuoMinShi))
  return left.length < words.length ? { ...known, GuoMinShi: left.join('、') } : known
}
