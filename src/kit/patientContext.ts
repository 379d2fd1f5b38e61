import { signInKeys } from '@/script/start/sessionProfile'
import { shallowReactive, watch } from 'vue'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { whenInFront } from '@/shell/turn'
import { freeName, openWindow, topWindow, windows, type Window, type WindowOptions } from '@/shell/windows'
import { CHILD_OR_MOTHER, isUnclearNewborn } from './record/newborn'

// A page opens for the patient whom the storage keys name at that moment. So the keys always name the patient of the
// window on top: what is opened from a record is about the same person, whoever was looked at in between.

type Row = Record<string, any>

/** The keys that say whose record is open, in the order of writing, and the row's field that each takes. */
const fields = {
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
type ContextKey = keyof typeof fields

/** Kept under the names of the row's own fields as well. */
const rowNamed = ['BingRenID', 'RuYuanRQ', 'HuLiJB', 'WeiZhongQK'] as const
/** Empty for an inpatient; for a visit to the clinic "0", its id and the number of the card. */
const visitNamed = ['ZhuYuanBZ', 'JiuZhenID', 'JiuZhenKH'] as const

type TextKey = ContextKey | (typeof rowNamed)[number] | (typeof visitNamed)[number]
export type Patient = Record<TextKey, string> & { 病人信息: Row }

/** What belongs to the signed-in person or the phone: no patient's row may change it. */
const isProtected = (key: string) => key.startsWith('CS_') || signInKeys.includes(key)

/** Values that a list names or forms in a way of its own, by context key. */
export type OwnForms = Partial<Record<ContextKey, unknown>>

/** Every key is written, empty where the row says nothing, so that nothing of an earlier patient stays. */
function choose(row: Row, own: OwnForms, extra: Row) {
  const value = (key: ContextKey) => own[key] ?? row[fields[key]] ?? ''
  const context = {
    ...Object.fromEntries(rowNamed.map(key => [key, row[key] ?? ''])),
    ...Object.fromEntries(Object.keys(fields).map(key => [key, value(key as ContextKey)])),
    病人信息: row,
    ZhuYuanBZ: '',
    JiuZhenID: '',
    JiuZhenKH: '',
    ...extra
  }
  for (const [key, content] of Object.entries(context)) storage.set(key, content)
  current = undefined
  isChoosing = true
  queueMicrotask(() => {
    isChoosing = false
    settle()
  })
}

/** Makes an inpatient the current patient. What shows them opens in the same step: both wait alike for their turn. */
export function setPatient(row: Row, own: OwnForms = {}): void {
  whenInFront(() => {
    for (const [key, content] of Object.entries(row)) if (!isProtected(key)) storage.set(key, content)
    choose(row, own, own.入院日期 ? { RuYuanRQ: own.入院日期 } : {})
  })
}

/** The same for a visit to the outpatient clinic. */
export function setOutpatient(visit: Row): void {
  const { JiuZhenID = '', JiuZhenKH = '', BingRenXM: 患者姓名 = '' } = visit
  const own = { ZhuYuanBZ: '0', JiuZhenID, JiuZhenKH, 患者姓名, 病人ID: '', BingRenID: '' }
  whenInFront(() => choose(visit, {}, own))
}

interface RecordOptions extends Partial<WindowOptions> {
  own?: OwnForms
  /** Further parameters of the record window. */
  with?: Row
}

/** Opens the record of the patient in a row; one that may be a newborn's or its mother's says so. */
export function openRecord(listed: Row, { own, with: more, ...options }: RecordOptions = {}): void {
  const row = !listed.whose && isUnclearNewborn(listed) ? { ...listed, whose: CHILD_OR_MOTHER } : listed
  setPatient(row, own)
  openWindow({
    name: 'InPatientDetail_win',
    page: 'html/Patient/InPatientDetail_win',
    pageParam: { BingRenXX: row, ...more },
    reload: true,
    ...options
  })
}

/**
 * The same where another record may be open below: that one stays, for the forms that were begun from it. Nothing is
 * written from a record that may be a newborn's or its mother's.
 */
export function openFurtherRecord(row: Row, options: RecordOptions = {}): void {
  const readOnly = isUnclearNewborn(row) && { hideRight: true }
  openRecord(row, {
    ...options,
    name: options.name ?? freeName('InPatientDetail_win'),
    with: { ...options.with, ...readOnly }
  })
}

const patientKeys = [...Object.keys(fields), ...rowNamed, ...visitNamed, '病人信息']
const read = () => Object.fromEntries(patientKeys.map(key => [key, storage.get(key) ?? ''])) as Patient

/** What storage holds, once somebody has asked. */
let current: Patient | undefined
/** Somebody has just been chosen: the step that opens their window is still running. */
let isChoosing = false

/** The patient that a window was opened for, by the version of its page: one may start afresh for somebody else. */
const patients = new WeakMap<Window, { version: number; patient: Patient; isInUse: boolean }>()

function keptFor(window: Window) {
  const known = patients.get(window)
  if (known?.version === window.version) return known
  const kept = { version: window.version, patient: (current ??= shallowReactive(read())), isInUse: false }
  patients.set(window, kept)
  return kept
}

/** An open window shows them. What lies above it may be a mere step on the way to the next page about them. */
const isInUse = (patient: Patient) =>
  windows.some(window => {
    const kept = patients.get(window)
    return kept?.isInUse && kept.patient === patient
  })

/**
 * What was opened above a window may have been somebody else's record. Back on top, the window makes its own patient
 * the current one again, before anything else happens.
 */
function settle() {
  const window = topWindow()
  const kept = window && keptFor(window)
  if (!kept || isChoosing || kept.patient === current || !isInUse(kept.patient)) return
  current = kept.patient
  for (const [key, content] of Object.entries(current)) storage.set(key, content)
}
watch([topWindow, () => topWindow()?.version], settle, { flush: 'sync', immediate: true })

/** The patient of the window that the calling page is in, whoever has been chosen since. */
export function usePatient(): Patient {
  const kept = keptFor(usePage().host)
  kept.isInUse = true
  settle()
  return kept.patient
}

/** Completes what is known of a window's patient, for this window and what has been opened from it alone. */
export function completePatient(patient: Patient, known: Partial<Patient>): void {
  Object.assign(patient, known)
  if (patient === current) for (const [key, content] of Object.entries(known)) storage.set(key, content)
}

/**
 * Adds from a fuller row what the one lacks that a window was opened with. Not the id of a newborn: some tabs would show
 * the child's then, and those that have loaded before the mother's.
 */
export function fillPatient(patient: Patient, row: Row): void {
  const keys = ['院区ID', '病案号', '病区ID', '科室ID', '科室名称', 'Empi'] as const
  const missing = keys.filter(key => !patient[key])
  completePatient(patient, Object.fromEntries(missing.map(key => [key, row[fields[key]] ?? ''])))
}

/** Changes the row of a window's patient, after a save for example. */
export const changePatient = (patient: Patient, change: Row) =>
  completePatient(patient, { 病人信息: { ...patient.病人信息, ...change } })
