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
 * `ids` tie its records to a visit.
 */
export const visitSections = {
  S: {
    key: 'YDZJ_S',
    frame: 'ydzj_S_MessMain',
    refresh: 'ydzj_S_refresh',
    field: 'yiShengJZS',
    template: entity_yiShengJZS,
    ids: ['ID', 'JieZhenUID', 'YiShengJZSID']
  },
  O: {
    key: 'YDZJ_O',
    frame: 'ydzj_O_MessMain',
    refresh: 'ydzj_O_refresh',
    field: 'yiShengJZO',
    template: entity_yiShengJZO,
    ids: ['ID', 'JieZhenUID', 'YiShengJZOID']
  },
  A: {
    key: 'YDZJ_A',
    frame: 'ydzj_A_MessMain',
    refresh: 'ydzj_A_refresh',
    field: 'yiShengJZAList',
    template: entity_yiShengJZAList,
    ids: ['ID', 'JieZhenUID', 'YiShengJZAID']
  },
  P: {
    key: 'YDZJ_P',
    frame: 'ydzj_P_MessMain',
    refresh: 'ydzj_P_refresh',
    field: 'yiShengJZP',
    template: entity_yiShengJZP,
    ids: ['ID', 'JieZhenUID', 'YiShengJZPID']
  },
  M: {
    key: 'YDZJ_M',
    frame: 'ydzj_M_MessMain',
    refresh: 'ydzj_M_refresh',
    field: 'yiShengJZMList',
    template: entity_yiShengJZMList,
    ids: [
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
    key: 'YDZJ_E',
    frame: 'ydzj_E_MessMain',
    refresh: 'ydzj_E_refresh',
    field: 'yiShengJZE',
    template: entity_yiShengJZE,
    ids: ['JieZhenUID']
  }
} as const

export const sectionNames = Object.keys(visitSections) as Section[]

/** A visit's record, made section by section. */
export const mapSections = (make: (name: Section) => ClinicVisitRecord[Section]) =>
  Object.fromEntries(sectionNames.map(name => [name, make(name)])) as unknown as ClinicVisitRecord

export const emptySection = <S extends Section>(name: S) =>
  structuredClone(visitSections[name].template) as ClinicVisitRecord[S]

export const readSection = <S extends Section>(name: S) =>
  (storage.get(visitSections[name].key) || emptySection(name)) as ClinicVisitRecord[S]

/** Stores a section without counting a change, for example after loading it. */
export const fillSection = <S extends Section>(name: S, record: ClinicVisitRecord[S]) =>
  storage.set(visitSections[name].key, record)

/** Rises with every change of a section. */
export const changeCount = ref(0)

/**
 * Changes a section. A caller outside the section's frame must then send the event `visitSections[name].refresh`, so
 * that the frame shows the change.
 */
export function writeSection<S extends Section>(name: S, record: ClinicVisitRecord[S]): void {
  fillSection(name, record)
  changeCount.value++
}

/** The section that a frame shows, always kept in storage too. `tidy` is applied to all that is loaded or changed. */
export function useSection<S extends Section, R extends ClinicVisitRecord[S] = ClinicVisitRecord[S]>(
  name: S,
  tidy = (record: R) => record
) {
  const record = shallowRef<R>()
  const show = (next: R) => (record.value = tidy(next))
  const keep = (next: R) => writeSection(name, show(next))
  const load = () => fillSection(name, show(readSection(name) as R))
  load()
  usePage().on(visitSections[name].refresh, load)
  return { record: computed(() => record.value!), keep }
}
