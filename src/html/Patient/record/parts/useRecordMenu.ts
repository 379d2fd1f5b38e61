import { ref } from 'vue'
import { changePatient, type Patient } from '@/kit/patientContext'
import { motherNote } from '@/kit/record/nameAndBed'
import { useService } from '@/script/api'
import { is, withoutEmpty } from '@/script/loose'
import { mask } from '@/script/mask'
import { M_confirm } from '@/script/messages'
import { parameterList } from '@/script/parameters'
import type { WardPatient } from '@/script/rows/ward'
import { isCommunityUser, isOtherHospital, session } from '@/script/session'
import { settings } from '@/script/settings'
import { actionSheet, toast } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { openWindow, type WindowOptions } from '@/shell/windows'
import { openCaseNote } from '../../parts/caseNotes'
import { openReferral } from '../../parts/openReferral'
import { glucoseEntry, isGlucoseEntry, recordActions } from './recordActions'

export interface RecordParams {
  /** The row that the record was opened from. */
  BingRenXX?: Partial<WardPatient>
  /** The hospital whose records are shown, when it is another one. */
  hid?: string
  /** 1: an earlier stay. */
  history?: number
  hideRight?: boolean
  /** "XiaZhuan": opened from the list of patients referred to a clinic. */
  type?: string
}

/** The menu of a patient's record: its entries and what each does. */
export function useRecordMenu(patient: Patient) {
  const page = usePage<RecordParams>()
  const { BingRenXX, hid, history, hideRight, type } = page.pageParam
  const { postSave } = useService()
  const title = mask('name', patient.病人姓名)
  const hospital = session('CS_HospitalID')

  const entries = ref(
    recordActions({
      hospital,
      setting: parameterList('住院病人操作'),
      isInGlucoseWard: is(patient.病人信息.LeiBie, 1),
      isReadOnly: history === 1 || !!hideRight || isOtherHospital(hid)
    })
  )

  const open = (name: string, pageParam?: unknown, options?: Partial<WindowOptions>) =>
    openWindow({ name, page: `html/Patient/${name}`, pageParam, reload: true, ...options })

  const effects: Record<string, () => void> = {
    新增病历: () => openCaseNote(patient.病人姓名, patient.床号),
    病历下转: () => isCommunityUser() || type === 'XiaZhuan' || open('ChooseSheQu_win'),
    病历上转: referUp,
    发起会诊() {
      storage.set('聊天发起win', page.window)
      storage.set('IMselectPeople', [])
      // Rows from pushes and some lists have other names for these fields.
      const { 病人ID: BingRenID, 病人姓名: BingRenXM, 床号: ChuangHao, 入院日期: RuYuanRQ } = patient
      const known = { BingRenID, BingRenXM, ChuangHao, RuYuanRQ }
      const pageParam = {
        type: '会诊',
        BingRenXX: { ...known, ...withoutEmpty(BingRenXX ?? patient.病人信息) }
      }
      openWindow({ page: 'html/IM/IMYongHuKeShiLB_win', pageParam, reload: true })
    },
    患者备注() {
      const pageParam = { title: `${title}(备注)${motherNote(patient)}`, BingRenXX }
      open('HuanZheBZList_win', pageParam, { swipeBack: false })
    },
    院外转诊信息: () => open('YuanWaiZZ_win', { title: `${title}(院外转诊信息)`, BingRenXX }),
    历史住院() {
      // Not every list gives the person's `Empi`.
      const empi = BingRenXX?.Empi || patient.Empi
      if (empi) open('PatientHistoryList_win', { title, empi }, { swipeBack: false })
      else toast('缺少患者主索引，无法查询历史住院')
    },
    在线帮助: () => open('XuanZeYY', { type: 'ZaiXian' }, { page: 'html/Patient/XuanZeYY_win' })
  }

  async function referUp() {
    const shequName = settings.CS_ShangJiYYMC
    if (await M_confirm(`确定要将${patient.病人姓名}的病历上转到${shequName}吗？`))
      openReferral({ zhuanZhenLX: 'up', shequName })
  }

  async function changeGlucoseWard(entry: string) {
    const isJoining = entry.includes('加入')
    const order = {
      CaoZuoLX: isJoining ? 1 : -1,
      CaoZuoRGH: session('ZhiGongID'),
      BingRenID: patient.病人ID
    }
    if (!(await postSave('SaveXueTangXNBQBR', order))) return
    toast(`${entry}成功`)
    entries.value = entries.value.map(one => (one === entry ? glucoseEntry(isJoining) : one))
    if (!patient.病人信息) return
    changePatient(patient, { LeiBie: isJoining ? 1 : 0 })
    page.send('changeSection', {})
  }

  async function choose() {
    const { whose } = patient.病人信息
    const entry = entries.value[await actionSheet({ buttons: entries.value })]
    // While the menu was open, it may have turned out that the record is, or may be, that of a newborn's mother.
    if (!entry || (!whose && patient.病人信息.whose)) return
    if (isGlucoseEntry(entry)) changeGlucoseWard(entry)
    else effects[entry]?.()
  }
  return { entries, choose }
}
