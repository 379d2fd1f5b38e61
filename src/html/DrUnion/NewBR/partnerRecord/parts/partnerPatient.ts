import { asText } from '@/script/serviceValue'
import { storage, type StorageKeyOf } from '@/shell/storage'

const readStoredText = (key: StorageKeyOf<string>) => asText(storage.get(key))

/** The patient whose record at a partner hospital is open. Pages call this once, when they start. */
export const currentPartnerPatient = () => ({
  BingRenID: readStoredText('住院病人_ID'),
  JiGouDM: readStoredText('住院病人_医院ID'),
  name: readStoredText('住院病人_姓名'),
  hospitalName: readStoredText('住院病人_医院名称')
})
