import { readJson } from '@/script/json'
import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { dateToStr } from '@/script/dates'
import type { ServiceValue } from '@/script/serviceValue'
import { isAtHospital } from '@/script/parameters'
import type { ExamReport, ImagingSettings } from '@/script/rows/exams'
import { isOtherHospital } from '@/script/session'
import { settings } from '@/script/settings'
import type { Page } from '@/shell/page'
import { toBase64, toUtf8 } from '@/shell/text'

export type ImageRoute = 'signed' | 'token' | 'template' | 'report' | 'cloud' | 'app'

/**
 * The first way to a report's images that the settings allow. All but `report` ask the user's own hospital. There,
 * the number of another hospital's exam may be somebody else's, so such an exam opens only by its own address.
 */
export function findImageRoute(
  { url, pacsUrl, yunYingXiangUrl }: ImagingSettings,
  { PacsUrl }: ExamReport,
  reportHospitalId?: string
): ImageRoute | undefined {
  if (isOtherHospital(reportHospitalId)) return PacsUrl ? 'report' : undefined
  if (isAtHospital('5133')) return 'signed'
  if (pacsUrl?.includes('MicroImg/GetThirdPartyLoginUrl')) return 'token'
  if (url?.includes(settings.templateViewerHost)) return 'template'
  if (PacsUrl) return 'report'
  return yunYingXiangUrl ? 'cloud' : 'app'
}

/** Parses a JSON object; anything else gives an empty one. */
export const parseObject = <T>(text: unknown): Partial<T> => Object(readJson(String(text)))

export function createSignedBody(
  { funtype = '', key = '' }: ImagingSettings,
  AccessionNo: ServiceValue,
  now: Date
): string {
  const source = '禾苗台'
  const date = dateToStr(now, 'yyyyMMddhhmmss')
  const signature = bytesToHex(
    md5(toUtf8(`date=${date}funtype=${funtype}source=${source}key=${key}`))
  ).toUpperCase()
  return JSON.stringify({
    input: JSON.stringify({ date, funtype, source, sign: signature, parms: { AccessionNo } })
  })
}

/** The address that opens an exam in the imaging app. On iOS it ends with this app's id, for the way back. */
export const imagingAppAddress = (system: 'ios' | 'android', JianChaID: string) =>
  system === 'ios'
    ? `RadMicroImage:${toBase64(JianChaID)}?com.TallPineV2`
    : `radinfo://study?${toBase64(JianChaID)}`

const POLL_MS = 3000
const MAX_POLLS = 12

/**
 * Polls every three seconds for the images' address, twelve times at most, and resolves when polling ends. `onFound`
 * gets the first address, even if it arrives after that.
 */
export function pollImages(
  page: Pick<Page, 'setInterval'>,
  loadAddress: () => Promise<string | undefined>,
  onFound: (address: string) => void
): Promise<void> {
  return new Promise(resolve => {
    let pollCount = 0
    let isFound = false
    const stopTimer = page.setInterval(POLL_MS, async () => {
      if (++pollCount > MAX_POLLS) return endPolling()
      const address = await loadAddress()
      if (!address || isFound) return
      isFound = true
      endPolling()
      onFound(address)
    })
    function endPolling() {
      stopTimer()
      resolve()
    }
  })
}
