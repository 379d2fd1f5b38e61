import { readJson } from '@/script/json'
import { md5 } from '@noble/hashes/legacy.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { dateToStr } from '@/script/dates'
import type { Loose } from '@/script/loose'
import { atHospital } from '@/script/parameters'
import type { ExamReport, ImagingSettings } from '@/script/rows/exams'
import { isElsewhere } from '@/script/session'
import { settings } from '@/script/settings'
import type { Page } from '@/shell/page'
import { base64, utf8 } from '@/shell/text'

export type Route = 'signed' | 'token' | 'template' | 'report' | 'cloud' | 'app'

/**
 * The first way to a report's images that the hospital's settings allow. They lead to the user's own hospital: a report
 * from elsewhere, whose number is a stranger's there, has an address of its own or no images.
 */
export function routeOf(
  { url, pacsUrl, yunYingXiangUrl }: ImagingSettings,
  { PacsUrl }: ExamReport,
  hid?: string
): Route | undefined {
  if (isElsewhere(hid)) return PacsUrl ? 'report' : undefined
  if (atHospital('5133')) return 'signed'
  if (pacsUrl?.includes('MicroImg/GetThirdPartyLoginUrl')) return 'token'
  if (url?.includes(settings.templateViewer)) return 'template'
  if (PacsUrl) return 'report'
  return yunYingXiangUrl ? 'cloud' : 'app'
}

/** The members of the object that a JSON text stands for; none for anything else. */
export const membersOf = <T>(text: unknown): Partial<T> => Object(readJson(String(text)))

/** What the signed service is sent. */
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

/** Starts the imaging app at an exam. On iOS it ends with this app's own id, for the way back. */
export const appAddress = (system: 'ios' | 'android', JianChaID: string) =>
  system === 'ios'
    ? `RadMicroImage:${base64(JianChaID)}?com.TallPineV2`
    : `radinfo://study?${base64(JianChaID)}`

const POLL_MS = 3000
const MOST_POLLS = 12

/**
 * Asks every three seconds where the images are, twelve times at most, and ends when they are there or the time is
 * over. The first address is handed on, also one that comes after that.
 */
export function pollImages(
  page: Pick<Page, 'every'>,
  ask: () => Promise<string | undefined>,
  found: (address: string) => void
): Promise<void> {
  return new Promise(resolve => {
    let polls = 0
    let isFound = false
    const stop = page.every(POLL_MS, async () => {
      if (++polls > MOST_POLLS) return end()
      const address = await ask()
      if (!address || isFound) return
      isFound = true
      end()
      found(address)
    })
    function end() {
      stop()
      resolve()
    }
  })
}
