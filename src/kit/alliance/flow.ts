import { asNumber, asText, equals, type ServiceValue } from '@/script/serviceValue'
import { M_toast } from '@/script/messages'
import { isCommunityUser, isOtherHospital, session } from '@/script/session'
import type { EventNameWith } from '@/shell/events'
import type { Page } from '@/shell/page'
import { storage } from '@/shell/storage'
import { closeWindowsAbove, closeWindow, openWindow, windows } from '@/shell/windows'
import { storeChoices, storedChoices } from '../windows/choices'

/** What a tap on a patient of the registry starts. */
export const EnterType = { registration: 0, exam: 1, admission: 2, registry: 3, consultation: 6 } as const

export const enterType = () => asNumber(storage.get('EnterType'))
export const setEnterType = (value: number) => storeChoices({ EnterType: value })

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

const normaliseName = (name: ServiceValue) =>
  asText(name)
    .normalize('NFKC')
    .replace(/[\s()[\]【】]/g, '')
/** A hospital's name without its campus. Other additions stay: a 分院, for example, has its own patients. */
const withoutCampus = (name: ServiceValue) =>
  normaliseName(name).replace(
    /^(.*(?:院|中心(?!院区)))[^院]*(?:院区|本部|门诊部|[东南西北新老][院区])$/,
    '$1'
  )

/**
 * Finds the `hid` of a record by the name of its hospital; '' is the user's own. If the hospital is unknown, the
 * user is told that the record can't be opened, because at another hospital the same number belongs to somebody else.
 */
export function findHospitalId(name: ServiceValue): string | undefined {
  const community = { YiYuanID: session('CS_SheQuID'), YiYuanMC: session('SheQuMC') }
  const otherHospitals = [...partners(), community].filter(({ YiYuanID }) => YiYuanID)
  const similarHospitals = [ownHospital(), ...otherHospitals].filter(
    ({ YiYuanMC }) => normaliseName(YiYuanMC) && withoutCampus(YiYuanMC) === withoutCampus(name)
  )
  const findNamed = (hospitalName: string) =>
    similarHospitals.find(({ YiYuanMC }) => normaliseName(YiYuanMC) === hospitalName)
  const hospital =
    findNamed(normaliseName(name)) ??
    findNamed(withoutCampus(name)) ??
    // Campuses with different codes have different patients: the name must fit one code only.
    similarHospitals.find(({ YiYuanID }) => similarHospitals.every(other => equals(other.YiYuanID, YiYuanID)))
  if (hospital) return isOtherHospital(hospital.YiYuanID) ? hospital.YiYuanID : ''
  M_toast(`无法在此打开${asText(name).trim() || '未注明医院'}的病历`)
}

export const setTargetHospital = ({ YiYuanID, YiYuanMC }: Partner) =>
  storeChoices({ TargetHospitalID: YiYuanID, TargetHospitalName: YiYuanMC })

export const targetHospital = () => storedChoices(['TargetHospitalID', 'TargetHospitalName'])

/** The first window of each booking flow. */
const firstPagePathByFlow: Record<string, string> = {
  [EnterType.registration]: 'html/DrUnion/NewMZ/GuaHaoKsListContainer',
  [EnterType.exam]: 'html/DrUnion/NewJC/JianChaKdContainer',
  [EnterType.admission]: 'html/DrUnion/NewZY/YuYueZyContainer',
  [EnterType.consultation]: 'html/DrUnion/HuiZhen/HuiZhenContainer'
}
/** Some hospitals book exams from templates. */
const templateExamPagePath = 'html/DrUnion/NewJC/LanXiJianChaKdContainer'

/** The page that a booking flow begins with; undefined for `registry`, which starts none. */
export const firstPagePathOf = (flow: ServiceValue, hospitalId: string): string | undefined =>
  equals(flow, EnterType.exam) && equals(hospitalId, '0009', '0010')
    ? templateExamPagePath
    : firstPagePathByFlow[asText(flow)]

/** Starts a flow for the chosen patient; asks for the hospital first where there are several. */
export function openWinByEnterType(flow: ServiceValue): void {
  const offeredPartners = isCommunityUser() ? partners() : []
  if (offeredPartners.length > 1) return openWindow({ page: 'html/DrUnion/NewGY/YiYuanXZ' })
  const hospital = offeredPartners[0] ?? ownHospital()
  setTargetHospital(hospital)
  const firstPagePath = firstPagePathOf(flow, hospital.YiYuanID)
  if (firstPagePath) openWindow({ page: firstPagePath, reload: true })
}

/**
 * Goes back to the window where a booking began. Two events update the pages there: `updateEventName` the lists of
 * bookings, `updateBingRenLSJL` a patient's history.
 */
export async function endFlow(
  page: Page,
  flow: number,
  updateEventName?: EventNameWith<undefined>
): Promise<void> {
  if (updateEventName) page.send(updateEventName)
  page.send('updateBingRenLSJL')
  // A window above may belong to another flow, with its own choices.
  await page.untilInFront()
  const entryWindowNames =
    enterType() === flow ? ['MyPatientListContainer', 'BingRenXX'] : ['BingRenXX', 'MyPatientListContainer']
  if (entryWindowNames.some(closeWindowsAbove)) return
  const firstPagePaths = [...Object.values(firstPagePathByFlow), templateExamPagePath]
  const firstWindowName =
    windows.findLast(window => firstPagePaths.includes(window.page))?.name ?? page.windowName
  closeWindowsAbove(firstWindowName)
  closeWindow(firstWindowName)
}
