import { asText } from '@/script/loose'
import { storage, type KeyOf } from '@/shell/storage'

const kept = (key: KeyOf<string>) => asText(storage.get(key))

/** The inpatient of a partner hospital whose record is open. Pages call this once, when they start. */
export const partnerPatient = () => ({
  BingRenID: kept('住院病人_ID'),
  JiGouDM: kept('住院病人_医院ID'),
  name: kept('住院病人_姓名'),
  hospital: kept('住院病人_医院名称')
})
