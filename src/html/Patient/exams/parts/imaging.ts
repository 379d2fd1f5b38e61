import { readJson } from '@/script/json'
import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { dateToStr } from '@/script/dates'
import type { Loose } from '@/script/loose'
import { atHospital } from '@/script/parameters'
import type { ExamReport, ImagingSettings } from '@/script/rows/exams'
import { isOtherHospital } from '@/script/session'
import { settings } from '@/script/settings'
import type { Page } from '@/shell/page'
import { base64, utf8 } from '@/shell/text'

export type Route = 'signed' | 'token' | 'template' | 'report' | 'cloud' | 'app'

/**
 * The first way to a report's images that the settings allow. All but `report` ask the user's own hospital. There,
 * the number of another hospital's exam may be somebody else's, so such an exam opens only by its own address.
 */
export function routeOf(
  { url, pacsUrl, yunYingXiangUrl }: ImagingSettings,
  { PacsUrl }: ExamReport,
  hid?: string
): Route | undefined {
  if (isOtherHospital(hid)) return PacsUrl ? 'report' : undefined
  if (atHospital('5133')) return 'signed'
  if (pacsUrl?.includes('MicroImg/GetThirdPartyLoginUrl')) return 'token'
  if (url?.includes(settings.templateViewer)) return 'template'
  if (PacsUrl) return 'report'
  return yunYingXiangUrl ? 'cloud' : 'app'
}

/** Parses a JSON object; anything else gives an empty one. */
export const membersOf = <T>(text: unknown): Partial<T> => Object(readJson(String(text)))

export function signedBody(
  { funtype = '', key = '' }: ImagingSettings,
  AccessionNo: Loose,
  now: Date
): string {
  const source = '禾苗台'
  const date = dateToStr(now, 'yyyyMMddhhmmss')
  const sign = bytesToHex(md5(utf8(`date=${date}funtype=${funtype}source=${source}key=${key}`))).toUpperCase()
  return JSON.stringify({ input: JSON.stringify({ date, funtype, source, sign, parms: { AccessionNo } }) })
}

/** The address that opens an exam in the imaging app. On iOS it ends with this app's id, for the way back. */
export const appAddress = (system: 'ios' | 'android', JianChaID: string) =>
  system === 'ios'
    ? `RadMicroImage:${base64(JianChaID)}?com.TallPineV2`
    : `radinfo://study?${base64(JianChaID)}`

const POLL_MS = 3000
const MAX_POLLS = 12

/**
 * Polls every three seconds for the images' address, twelve times at most, and resolves when polling ends. `onFound`
 * gets the first address, even if it arrives after that.
 */
export function pollImages(
  page: Pick<Page, 'every'>,
  ask: () => Promise<string | undefined>,
  onFound: (address: string) => void
): Promise<void> {
  return new Promise(resolve => {
    let polls = 0
    let isFound = false
    const stop = page.every(POLL_MS, async () => {
      if (++polls > MAX_POLLS) return end()
      const address = await ask()
      if (!address || isFound) return
      isFound = true
      end()
      onFound(address)
    })
    function end() {
      stop()
      resolve()
    }
  })
}
