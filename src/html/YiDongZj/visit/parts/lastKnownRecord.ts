import { mapSections } from '@/kit/visit/visitSections'
import { asText } from '@/script/serviceValue'
import type { ClinicVisitRecord, OptionalFields } from '@/script/rows/visit'
import { freeTextFields, isSame } from './compare'
import { entryTextsOf } from './entries'
import type { Draft } from './record'

/** Texts and orders. Two doctors seldom write these alike, unlike a diagnosis, so they tell if a finish was saved. */
function textsAndOrdersIn({ S, O, P, M, E }: ClinicVisitRecord): string[] {
  const textByField: OptionalFields<string> = { ...S, ...O, ...P }
  const writtenTexts = freeTextFields.map(field => asText(textByField[field]).trim()).filter(Boolean)
  const orderTexts = [...entryTextsOf('M', M), ...entryTextsOf('E', E)].filter(
    text => !/^(处方贴数|不收胶片费)/.test(text)
  )
  return [...new Set([...writtenTexts, ...orderTexts])]
}

/** Whether an unanswered finish was saved: the hospital has at least two, or half, of its new texts and orders. */
function wasSaved(
  sentRecord: ClinicVisitRecord,
  hospitalRecord: ClinicVisitRecord,
  lastReadRecord: ClinicVisitRecord
) {
  const [lastReadTexts, hospitalTexts] = [lastReadRecord, hospitalRecord].map(textsAndOrdersIn)
  const addedTexts = textsAndOrdersIn(sentRecord).filter(text => !lastReadTexts.includes(text))
  const savedTexts = addedTexts.filter(text => hospitalTexts.includes(text))
  return savedTexts.length > 0 && savedTexts.length >= Math.min(2, addedTexts.length / 2)
}

/** The hospital's last version that the phone knows: what it has read there, or saved there without an answer. */
export function findLastKnownRecord(
  { before: lastReadRecord, sent: sentRecord }: Draft,
  hospitalRecord: ClinicVisitRecord,
  unwrittenFields: string[]
) {
  if (!sentRecord) return lastReadRecord
  const isSaved = wasSaved(sentRecord, hospitalRecord, lastReadRecord)
  return mapSections(name => {
    // If the hospital's list is empty, the sent one may be lost: the doctor is told by name what is missing.
    if (isSaved) return (unwrittenFields.includes(name) ? hospitalRecord : sentRecord)[name]
    // A section that the hospital has exactly as it was sent was not changed there.
    return (isSame(hospitalRecord[name], sentRecord[name]) ? sentRecord : lastReadRecord)[name]
  })
}
