import { asNumber, asText, is, type Loose } from '@/script/loose'
import { M_toast } from '@/script/messages'
import { isCommunityUser, isOtherHospital, session } from '@/script/session'
import type { EventWith } from '@/shell/events'
import type { Page } from '@/shell/page'
import { storage } from '@/shell/storage'
import { closeAbove, closeWindow, openWindow, windows } from '@/shell/windows'
import { keepChoices, keptChoices } from '../windows/choices'

/** What a tap on a patient of the registry starts. */
export const EnterType = { registration: 0, exam: 1, admission: 2, registry: 3, consultation: 6 } as const

export const enterType = () => asNumber(storage.get('EnterType'))
export const setEnterType = (value: number) => keepChoices({ EnterType: value })

export interface Partner {
  YiYuanID: string
  YiYuanMC: string
}

/** For a community user the hospitals to book at, for a hospital user the communities. */
export const partners = (): Partner[] =>
  (session('YiYuanListJSON') || []).map(({ YiYuanID, YiYuanMC }) => ({
    YiYuanID: asText(YiYuanID),
    YiYuanMC: asText(YiYuanMC)
  }))
export const ownHospital = (): Partner => ({
  YiYuanID: session('CS_HospitalID'),
  YiYuanMC: session('YiYuanMC')
})

const plainName = (name: Loose) =>
  asText(name)
    .normalize('NFKC')
    .replace(/[\s()[\]【】]/g, '')
/** A hospital's name without its campus. Other additions stay: a 分院, for example, has its own patients. */
const withoutCampus = (name: Loose) =>
  plainName(name).replace(/^(.*(?:院|中心(?!院区)))[^院]*(?:院区|本部|门诊部|[东南西北新老][院区])$/, '$1')

/**
 * Finds the `hid` of a record by the name of its hospital; '' is the user's own. If the hospital is unknown, the
 * user is told that the record can't be opened, because at another hospital the same number belongs to somebody else.
 */
export function hidOf(name: Loose): string | undefined {
  const community = { YiYuanID: session('CS_SheQuID'), YiYuanMC: session('SheQuMC') }
  const others = [...partners(), community].filter(({ YiYuanID }) => YiYuanID)
  const alike = [ownHospital(), ...others].filter(
    ({ YiYuanMC }) => plainName(YiYuanMC) && withoutCampus(YiYuanMC) === withoutCampus(name)
  )
  const named = (plain: string) => alike.find(({ YiYuanMC }) => plainName(YiYuanMC) === plain)
  const hospital =
    named(plainName(name)) ??
    named(withoutCampus(name)) ??
    // Campuses with different codes have different patients: the name must fit one code only.
    alike.find(({ YiYuanID }) => alike.every(other => is(other.YiYuanID, YiYuanID)))
  if (hospital) return isOtherHospital(hospital.YiYuanID) ? hospital.YiYuanID : ''
  M_toast(`无法在此打开${asText(name).trim() || '未注明医院'}的病历`)
}

export const setTargetHospital = ({ YiYuanID, YiYuanMC }: Partner) =>
  keepChoices({ TargetHospitalID: YiYuanID, TargetHospitalName: YiYuanMC })

export const targetHospital = () => keptChoices(['TargetHospitalID', 'TargetHospitalName'])

/** The first window of each booking flow. */
const firstPages: Record<string, string> = {
  [EnterType.registration]: 'html/DrUnion/NewMZ/GuaHaoKsListContainer',
  [EnterType.exam]: 'html/DrUnion/NewJC/JianChaKdContainer',
  [EnterType.admission]: 'html/DrUnion/NewZY/YuYueZyContainer',
  [EnterType.consultation]: 'html/DrUnion/HuiZhen/HuiZhenContainer'
}
/** Some hospitals book exams from templates. */
const examFromTemplates = 'html/DrUnion/NewJC/LanXiJianChaKdContainer'

/** The page that a booking flow begins with; undefined for `registry`, which starts none. */
export const firstPage = (flow: Loose, hospital: string): string | undefined =>
  is(flow, EnterType.exam) && is(hospital, '0009', '0010') ? examFromTemplates : firstPages[asText(flow)]

/** Starts a flow for the chosen patient; asks for the hospital first where there are several. */
export function openWinByEnterType(flow: Loose): void {
  const offered = isCommunityUser() ? partners() : []
  if (offered.length > 1) return openWindow({ page: 'html/DrUnion/NewGY/YiYuanXZ' })
  const hospital = offered[0] ?? ownHospital()
  setTargetHospital(hospital)
  const page = firstPage(flow, hospital.YiYuanID)
  if (page) openWindow({ page, reload: true })
}

/**
 * Goes back to the window where a booking began. Two events update the pages there: `event` the lists of bookings,
 * `updateBingRenLSJL` a patient's history.
 */
export async function endFlow(page: Page, flow: number, event?: EventWith<undefined>): Promise<void> {
  if (event) page.send(event)
  page.send('updateBingRenLSJL')
  // A window above may belong to another flow, with its own choices.
  await page.inFront()
  const entries =
    enterType() === flow ? ['MyPatientListContainer', 'BingRenXX'] : ['BingRenXX', 'MyPatientListContainer']
  if (entries.some(closeAbove)) return
  const starts = [...Object.values(firstPages), examFromTemplates]
  const first = windows.findLast(window => starts.includes(window.page))?.name ?? page.window
  closeAbove(first)
  closeWindow(first)
}
