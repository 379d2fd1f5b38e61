import { ref } from 'vue'
import { changePatientRow, type Patient } from '@/kit/patientContext'
import { motherNoteOf } from '@/kit/record/nameAndBed'
import { useService } from '@/script/api'
import { equals, withoutEmpty } from '@/script/serviceValue'
import { mask } from '@/script/mask'
import { M_confirm } from '@/script/messages'
import { parameterItems } from '@/script/parameters'
import type { WardPatient } from '@/script/rows/ward'
import { isCommunityUser, isOtherHospital, session } from '@/script/session'
import { settings } from '@/script/settings'
import { showActionSheet, toast } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { openWindow, type WindowOptions } from '@/shell/windows'
import { openCaseNoteEditor } from '../../parts/caseNotes'
import { openReferral } from '../../parts/openReferral'
import { glucoseWardEntry, isGlucoseWardEntry, createMenuEntries } from './menuEntries'

export interface RecordParams {
  /** The row that the record was opened from. */
  BingRenXX?: Partial<WardPatient>
  /** The hospital whose records are shown, when it is another one. */
  hid?: string
  /** 1: an earlier stay. */
  history?: number
  hideRight?: boolean
  /** "XiaZhuan": opened from the list of referral cases. */
  type?: string
}

/** The menu of a patient's record: its entries and what each does. */
export function useRecordMenu(patient: Patient) {
  const page = usePage<RecordParams>()
  const {
    BingRenXX,
    hid: recordHospitalId,
    history: historyFlag,
    hideRight,
    type: openedFrom
  } = page.pageParam
  const { postSave } = useService()
  const maskedName = mask('name', patient.病人姓名)
  const hospitalId = session('CS_HospitalID')

  const entries = ref(
    createMenuEntries({
      hospitalId,
      configuredEntries: parameterItems('住院病人操作'),
      isInGlucoseWard: equals(patient.病人信息.LeiBie, 1),
      isReadOnly: historyFlag === 1 || !!hideRight || isOtherHospital(recordHospitalId)
    })
  )

  const openPatientWindow = (name: string, pageParam?: unknown, options?: Partial<WindowOptions>) =>
    openWindow({ name, page: `html/Patient/${name}`, pageParam, reload: true, ...options })

  const actionByEntry: Record<string, () => void> = {
    新增病历: () => openCaseNoteEditor(patient.病人姓名, patient.床号),
    病历下转: () => isCommunityUser() || openedFrom === 'XiaZhuan' || openPatientWindow('ChooseSheQu_win'),
    病历上转: openUpReferral,
    发起会诊() {
      storage.set('聊天发起win', page.windowName)
      storage.set('IMselectPeople', [])
      // Rows from pushes and some lists have other names for these fields.
      const { 病人ID: BingRenID, 病人姓名: BingRenXM, 床号: ChuangHao, 入院日期: RuYuanRQ } = patient
      const patientFields = { BingRenID, BingRenXM, ChuangHao, RuYuanRQ }
      const pageParam = {
        type: '会诊',
        BingRenXX: { ...patientFields, ...withoutEmpty(BingRenXX ?? patient.病人信息) }
      }
      openWindow({ page: 'html/IM/IMYongHuKeShiLB_win', pageParam, reload: true })
    },
    患者备注() {
      const pageParam = { title: `${maskedName}(备注)${motherNoteOf(patient)}`, BingRenXX }
      openPatientWindow('HuanZheBZList_win', pageParam, { swipeBack: false })
    },
    院外转诊信息: () =>
      openPatientWindow('YuanWaiZZ_win', { title: `${maskedName}(院外转诊信息)`, BingRenXX }),
    历史住院() {
      // Not every list gives the person's `Empi`.
      const empi = BingRenXX?.Empi || patient.Empi
      if (empi) openPatientWindow('PatientHistoryList_win', { title: maskedName, empi }, { swipeBack: false })
      else toast('缺少患者主索引，无法查询历史住院')
    },
    在线帮助: () => openPatientWindow('XuanZeYY', { type: 'ZaiXian' }, { page: 'html/Patient/XuanZeYY_win' })
  }

  async function openUpReferral() {
    const shequName = settings.CS_ShangJiYYMC
    if (await M_confirm(`确定要将${patient.病人姓名}的病历上转到${shequName}吗？`))
      openReferral({ zhuanZhenLX: 'up', shequName })
  }

  async function changeGlucoseWard(entry: string) {
    const isJoining = entry.includes('加入')
    const wardChange = {
      CaoZuoLX: isJoining ? 1 : -1,
      CaoZuoRGH: session('ZhiGongID'),
      BingRenID: patient.病人ID
    }
    if (!(await postSave('SaveXueTangXNBQBR', wardChange))) return
    toast(`${entry}成功`)
    entries.value = entries.value.map(one => (one === entry ? glucoseWardEntry(isJoining) : one))
    if (!patient.病人信息) return
    changePatientRow(patient, { LeiBie: isJoining ? 1 : 0 })
    page.send('changeSection', {})
  }

  async function openMenu() {
    const { whose: initialMotherNote } = patient.病人信息
    const entry = entries.value[await showActionSheet({ buttons: entries.value })]
    // While the menu was open, it may have turned out that the record is, or may be, that of a newborn's mother.
    if (!entry || (!initialMotherNote && patient.病人信息.whose)) return
    if (isGlucoseWardEntry(entry)) changeGlucoseWard(entry)
    else actionByEntry[entry]?.()
  }
  return { entries, openMenu }
}
