import { computed, ref, shallowRef } from 'vue'
import {
  entity_yiShengJZAList,
  entity_yiShengJZE,
  entity_yiShengJZMList,
  entity_yiShengJZO,
  entity_yiShengJZP,
  entity_yiShengJZS
} from '@/script/entity'
import type { ClinicVisitRecord } from '@/script/rows/visit'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'

export type Section = keyof ClinicVisitRecord

/**
 * The sections of the open visit in the order of their tabs. `field` is a section's name in the service's answers,
 * `idFields` tie its records to a visit.
 */
export const visitSections = {
  S: {
    storageKey: 'YDZJ_S',
    frame: 'ydzj_S_MessMain',
    refreshEvent: 'ydzj_S_refresh',
    field: 'yiShengJZS',
    emptyRecord: entity_yiShengJZS,
    idFields: ['ID', 'JieZhenUID', 'YiShengJZSID']
  },
  O: {
    storageKey: 'YDZJ_O',
    frame: 'ydzj_O_MessMain',
    refreshEvent: 'ydzj_O_refresh',
    field: 'yiShengJZO',
    emptyRecord: entity_yiShengJZO,
    idFields: ['ID', 'JieZhenUID', 'YiShengJZOID']
  },
  A: {
    storageKey: 'YDZJ_A',
    frame: 'ydzj_A_MessMain',
    refreshEvent: 'ydzj_A_refresh',
    field: 'yiShengJZAList',
    emptyRecord: entity_yiShengJZAList,
    idFields: ['ID', 'JieZhenUID', 'YiShengJZAID']
  },
  P: {
    storageKey: 'YDZJ_P',
    frame: 'ydzj_P_MessMain',
    refreshEvent: 'ydzj_P_refresh',
    field: 'yiShengJZP',
    emptyRecord: entity_yiShengJZP,
    idFields: ['ID', 'JieZhenUID', 'YiShengJZPID']
  },
  M: {
    storageKey: 'YDZJ_M',
    frame: 'ydzj_M_MessMain',
    refreshEvent: 'ydzj_M_refresh',
    field: 'yiShengJZMList',
    emptyRecord: entity_yiShengJZMList,
    idFields: [
      'ID',
      'JieZhenUID',
      'YiShengJZMID',
      'YiShengJZMXID',
      'ChuFangID',
      'ChuFangHM',
      'ShenQingID',
      'XiaoXiMa'
    ]
  },
  E: {
    storageKey: 'YDZJ_E',
    frame: 'ydzj_E_MessMain',
    refreshEvent: 'ydzj_E_refresh',
    field: 'yiShengJZE',
    emptyRecord: entity_yiShengJZE,
    idFields: ['JieZhenUID']
  }
} as const

export const sectionNames = Object.keys(visitSections) as Section[]

/** A visit's record, made section by section. */
export const mapSections = (makeSection: (name: Section) => ClinicVisitRecord[Section]) =>
  Object.fromEntries(sectionNames.map(name => [name, makeSection(name)])) as unknown as ClinicVisitRecord

export const createEmptySection = <S extends Section>(name: S) =>
  structuredClone(visitSections[name].emptyRecord) as ClinicVisitRecord[S]

export const readSection = <S extends Section>(name: S) =>
  (storage.get(visitSections[name].storageKey) || createEmptySection(name)) as ClinicVisitRecord[S]

/** Stores a section without counting a change, for example after loading it. */
export const storeLoadedSection = <S extends Section>(name: S, record: ClinicVisitRecord[S]) =>
  storage.set(visitSections[name].storageKey, record)

/** Rises with every change of a section. */
export const sectionChangeCount = ref(0)

/**
 * Changes a section. A caller outside the section's frame must then send the event
 * `visitSections[name].refreshEvent`, so that the frame shows the change.
 */
export function storeEditedSection<S extends Section>(name: S, record: ClinicVisitRecord[S]): void {
  storeLoadedSection(name, record)
  sectionChangeCount.value++
}

/** The section that a frame shows, always stored too. `tidyRecord` is applied to all that is loaded or changed. */
export function useSection<S extends Section, R extends ClinicVisitRecord[S] = ClinicVisitRecord[S]>(
  name: S,
  tidyRecord = (record: R) => record
) {
  const record = shallowRef<R>()
  const showRecord = (newRecord: R) => (record.value = tidyRecord(newRecord))
  const storeRecord = (newRecord: R) => storeEditedSection(name, showRecord(newRecord))
  const showStoredRecord = () => storeLoadedSection(name, showRecord(readSection(name) as R))
  showStoredRecord()
  usePage().on(visitSections[name].refreshEvent, showStoredRecord)
  return { record: computed(() => record.value!), storeRecord }
}
