import { equals } from '@/script/serviceValue'
import { mask } from '@/script/mask'
import type { Patient } from '../patientContext'
import { CHILD_OR_MOTHER_NOTE } from './newborn'

const maskedNameAndBed = ({ 病人姓名, 床号 }: Patient) => `${mask('name', 病人姓名)} ${床号}`

/** How a record and its documents name their patient. */
export const nameAndBed = (patient: Patient) => maskedNameAndBed(patient) + (patient.病人信息.whose ?? '')

/** Follows the name above data requested by the admission alone: the data may be those of a newborn's mother. */
export const motherNoteOf = ({ 病人ID, 婴儿ID, 病人信息 }: Patient): string =>
  病人信息.whose || (equals(婴儿ID, '', 0, 病人ID) ? '' : CHILD_OR_MOTHER_NOTE)

/** The name above data that is requested by the admission alone, as reports are. */
export const nameWithMotherNote = (patient: Patient) => maskedNameAndBed(patient) + motherNoteOf(patient)
