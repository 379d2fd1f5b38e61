import { sessionKeys } from '@/script/start/sessionProfile'
import { storage } from '@/shell/storage'
import { openWindow, type WindowOptions } from '@/shell/windows'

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
const rowNamed = ['BingRenID', 'RuYuanRQ', 'HuLiJB', 'WeiZhongQK']

/** What belongs to the signed-in person or the phone: no patient's row may change it. */
const isProtected = (key: string) => key === 'OpenID' || key.startsWith('CS_') || sessionKeys.includes(key)

/** Values that a list names or forms in a way of its own, by context key. */
export type OwnForms = Partial<Record<ContextKey, unknown>>

/** Every key is written, empty where the row says nothing, so that nothing of an earlier patient stays. */
function write(row: Row, own: OwnForms, extra: Row) {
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
}

/** Makes an inpatient the current patient. */
export function setPatient(row: Row, own: OwnForms = {}): void {
  for (const [key, content] of Object.entries(row)) if (!isProtected(key)) storage.set(key, content)
  write(row, own, own.入院日期 ? { RuYuanRQ: own.入院日期 } : {})
}

/** The same for a visit to the outpatient clinic. */
export function setOutpatient(visit: Row): void {
  const { JiuZhenID = '', JiuZhenKH = '', BingRenXM: 患者姓名 = '' } = visit
  write(visit, {}, { ZhuYuanBZ: '0', JiuZhenID, JiuZhenKH, 患者姓名, 病人ID: '', BingRenID: '' })
}

interface RecordOptions extends Partial<WindowOptions> {
  own?: OwnForms
  /** Further parameters of the record window. */
  with?: Row
}

/** Opens the record of the patient in a row. */
export function openRecord(row: Row, { own, with: more, ...options }: RecordOptions = {}): void {
  setPatient(row, own)
  openWindow({
    name: 'InPatientDetail_win',
    page: 'html/Patient/InPatientDetail_win',
    pageParam: { BingRenXX: row, ...more },
    reload: true,
    ...options
  })
}
