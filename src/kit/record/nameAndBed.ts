import { is } from '@/script/loose'
import { mask } from '@/script/mask'
import type { Patient } from '../patientContext'
import { CHILD_OR_MOTHER } from './newborn'

/** How a record and its documents name their patient. */
export const nameAndBed = ({ 病人姓名, 床号, 病人信息 }: Patient) =>
  `${mask('name', 病人姓名)} ${床号}${病人信息.whose ?? ''}`

/** Follows the name of a newborn in its mother's admission: what is asked for by that alone may be hers. */
export const orMother = ({ 病人ID, 婴儿ID }: Patient) => (is(婴儿ID, '', 0, 病人ID) ? '' : CHILD_OR_MOTHER)

/** The name above what is asked for by the admission alone, as reports are. */
export const nameByAdmission = (patient: Patient) => nameAndBed(patient) + orMother(patient)
