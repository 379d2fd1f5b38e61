import { signInKeys } from '@/script/start/sessionProfile'
import { shallowReactive, watch } from 'vue'
import type { ExternalName } from '@/shell/events'
import { usePage } from '@/shell/page'
import { storage, type StoredEntry } from '@/shell/storage'
import { whenInFront } from '@/shell/tapContext'
import {
  unusedWindowName,
  openWindow,
  topWindow,
  windows,
  type AppWindow,
  type WindowOptions
} from '@/shell/windows'
import { CHILD_OR_MOTHER_NOTE, isUncertainNewborn } from './record/newborn'

// A page opens for the patient whom the storage keys name at that moment. So the keys always name the patient of the
// window on top: what is opened from a record is about the same person, whoever was looked at in between.

type Row = Record<string, any>

/** The storage keys that say whose record is open, in the order of writing, and the row's field for each. */
const rowFieldByKey = {
  院区ID: 'YuanQuID',
  病案号: 'BingAnHao',
  病区ID: 'BingQuID',
  病人ID: 'BingRenID',
  病人姓名: 'BingRenXM',
  床号: 'ChuangHao',
  护理级别: 'HuLiJB',
  科室ID: 'KeShiID',
  科室名称: 'KeShiMC',
  年龄: 'NianLing',
  入院日期: 'RuYuanRQ',
  手术情况: 'ShouShuQK',
  危重情况: 'WeiZhongQK',
  性别: 'XingBie',
  婴儿ID: 'YingErID',
  Empi: 'Empi'
}
type ContextKey = keyof typeof rowFieldByKey

/** Fields of the row that are also stored under their own names. */
const sameNameKeys = ['BingRenID', 'RuYuanRQ', 'HuLiJB', 'WeiZhongQK'] as const
/** Storage keys that hold "0", the visit's id and the card number for a clinic visit. Empty for an inpatient. */
const visitKeys = ['ZhuYuanBZ', 'JiuZhenID', 'JiuZhenKH'] as const

type TextOrNumberKey = ContextKey | (typeof sameNameKeys)[number] | (typeof visitKeys)[number]
export type Patient = Record<TextOrNumberKey, string | number> & { 病人姓名: string; 病人信息: Row }

/** The patient in storage, read when first needed. */
let currentPatient: Patient | undefined
/** A patient has just been chosen, and the code that opens their window is still running. */
let isChoosingPatient = false

/** The patient of each window. Its `version` counts too, because a window may start afresh for somebody else. */
const patientEntries = new WeakMap<AppWindow, { version: number; patient: Patient; isInUse: boolean }>()

/** Keys that belong to the signed-in user or the phone: a patient's row must not overwrite them. */
const isProtected = (key: string) => key.startsWith('CS_') || (signInKeys as string[]).includes(key)

/** Values by storage key, for a list whose rows name or write them in another way. */
export type ContextValues = Partial<Record<ContextKey, unknown>>

/** A row's patient, by storage key. What the row says nothing about is empty, so that no old values stay. */
function patientValuesOf(row: Row, overrides: ContextValues = {}) {
  const valueFor = (key: ContextKey) => overrides[key] ?? row[rowFieldByKey[key]] ?? ''
  return {
    ...Object.fromEntries(sameNameKeys.map(key => [key, row[key] ?? ''])),
    // The same date as `入院日期`, so its override counts here too.
    RuYuanRQ: overrides.入院日期 || (row.RuYuanRQ ?? ''),
    ...Object.fromEntries(Object.keys(rowFieldByKey).map(key => [key, valueFor(key as ContextKey)])),
    病人信息: row,
    ZhuYuanBZ: '',
    JiuZhenID: '',
    JiuZhenKH: ''
  }
}

function writeToStorage(values: object) {
  for (const [key, content] of Object.entries(values) as StoredEntry[]) storage.set(key, content)
}

/** Makes somebody the current patient, so that the window that opens next is about them. */
function storePatient(patientValues: object) {
  writeToStorage(patientValues)
  currentPatient = undefined
  isChoosingPatient = true
  queueMicrotask(() => {
    isChoosingPatient = false
    restoreTopPatient()
  })
}

/** Makes an inpatient the current patient. Open their window at once: an `await` between could undo the choice. */
export function setPatient(row: Row, overrides: ContextValues = {}): void {
  whenInFront(() => {
    for (const [key, content] of Object.entries(row))
      if (!isProtected(key)) storage.set(key as ExternalName, content)
    storePatient(patientValuesOf(row, overrides))
  })
}

/** Makes the patient of a clinic visit the current one. */
export function setOutpatient(visit: Row): void {
  const { JiuZhenID = '', JiuZhenKH = '', BingRenXM: 患者姓名 = '' } = visit
  const visitValues = { ZhuYuanBZ: '0', JiuZhenID, JiuZhenKH, 患者姓名, 病人ID: '', BingRenID: '' }
  whenInFront(() => storePatient({ ...patientValuesOf(visit), ...visitValues }))
}

interface RecordOptions extends Partial<WindowOptions> {
  /** Stored in place of the row's values. */
  overrides?: ContextValues
  /** Further parameters of the record window. */
  windowParams?: Row
}

/** Opens the record of a row's patient. If the row may mean a newborn or its mother, the record says so. */
export function openRecord(
  listedRow: Row,
  { overrides, windowParams: extraParams, ...options }: RecordOptions = {}
): void {
  const row =
    !listedRow.whose && isUncertainNewborn(listedRow)
      ? { ...listedRow, whose: CHILD_OR_MOTHER_NOTE }
      : listedRow
  setPatient(row, overrides)
  openWindow({
    name: 'InPatientDetail_win',
    page: 'html/Patient/InPatientDetail_win',
    pageParam: { BingRenXX: row, ...extraParams },
    reload: true,
    ...options
  })
}

/**
 * Opens a record above another one, which stays open with the forms that were begun from it. If the record may be a
 * newborn's or its mother's, nothing can be written from it.
 */
export function openFurtherRecord(row: Row, options: RecordOptions = {}): void {
  const readOnlyParams = isUncertainNewborn(row) && { hideRight: true }
  openRecord(row, {
    ...options,
    name: options.name ?? unusedWindowName('InPatientDetail_win'),
    windowParams: { ...options.windowParams, ...readOnlyParams }
  })
}

const patientKeys = [
  ...(Object.keys(rowFieldByKey) as ContextKey[]),
  ...sameNameKeys,
  ...visitKeys,
  '病人信息'
] as const
const readStoredPatient = () =>
  Object.fromEntries(patientKeys.map(key => [key, storage.get(key) ?? ''])) as Patient

/**
 * The patient of a window. One that has just opened, or starts afresh, gets the current patient here and keeps them.
 */
function bindPatient(window: AppWindow) {
  const existingEntry = patientEntries.get(window)
  if (existingEntry?.version === window.version) return existingEntry
  const newEntry = {
    version: window.version,
    patient: (currentPatient ??= shallowReactive(readStoredPatient())),
    isInUse: false
  }
  patientEntries.set(window, newEntry)
  return newEntry
}

/** Whether any open window shows this patient, not only the top one: it may just lead to a page about them. */
const isShownInAnyWindow = (patient: Patient) =>
  windows.some(window => {
    const patientEntry = patientEntries.get(window)
    return patientEntry?.isInUse && patientEntry.patient === patient
  })

/**
 * Makes the patient of the window on top the current one again, before anything else happens: the window that has
 * just closed may have shown somebody else's record.
 */
function restoreTopPatient() {
  const window = topWindow()
  if (!window) return
  // Also binds a window that shows nothing about its patient, because the next one opened from it may.
  const { patient } = bindPatient(window)
  if (isChoosingPatient || patient === currentPatient || !isShownInAnyWindow(patient)) return
  currentPatient = patient
  writeToStorage(patient)
}
watch([topWindow, () => topWindow()?.version], restoreTopPatient, { flush: 'sync', immediate: true })

/** The patient of the window that the calling page is in, whoever has been chosen since. */
export function usePatient(): Patient {
  const patientEntry = bindPatient(usePage().hostWindow)
  patientEntry.isInUse = true
  restoreTopPatient()
  return patientEntry.patient
}

/** Adds to what is known of a window's patient, for this window and those opened from it only. */
export function addPatientDetails(patient: Patient, details: Partial<Patient>): void {
  Object.assign(patient, details)
  if (patient === currentPatient) writeToStorage(details)
}

/**
 * Adds missing facts from a fuller row. Not the id of a newborn: tabs that load later would then show the child's
 * data, and those already loaded the mother's.
 */
export function fillMissingDetails(patient: Patient, row: Row): void {
  const keys = ['院区ID', '病案号', '病区ID', '科室ID', '科室名称', 'Empi'] as const
  const missingKeys = keys.filter(key => !patient[key])
  addPatientDetails(patient, Object.fromEntries(missingKeys.map(key => [key, row[rowFieldByKey[key]] ?? ''])))
}

/** Changes the row of a window's patient, after a save for example. */
export const changePatientRow = (patient: Patient, changes: Row) =>
  addPatientDetails(patient, { 病人信息: { ...patient.病人信息, ...changes } })
