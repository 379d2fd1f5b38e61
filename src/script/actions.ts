import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { groups, otherPaths, otherReads, otherSecondPaths, backgroundSaves } from './actionTable'
import { session } from './session'
import { settings } from './settings'

export type ActionKey =
  | (typeof groups)[number]['keys'][number]
  | keyof typeof otherPaths
  | keyof typeof otherSecondPaths
  | 'getAppFile'
  | 'GetJianChaYX'
  | 'GetBingRenXXBySFZImage'

const mainPaths = new Map<string, string>(Object.entries(otherPaths))
const secondPaths = new Map<string, string>(Object.entries(otherSecondPaths))
for (const { base, prefix, keys } of groups)
  for (const key of keys) (base === 'main' ? mainPaths : secondPaths).set(key, prefix + key)

/**
 * Developer mode: requests go to the test service, and chosen ones are shown. Only debug builds have the page that
 * ends it, so other builds ignore it: on a phone that once ran a debug build, they would save to the test service.
 */
export const isDevelopMode = () => session('CS_DevelopMode') === 'true' && system.debug

export const getServicerUrl = () =>
  isDevelopMode() ? session('CS_ServicerTestURL') : session('CS_ServicerURL') || settings.service

export const getServicerUrl2 = () => settings.secondService

function addressOf(key: string): string | undefined {
  const path = mainPaths.get(key)
  if (path) return getServicerUrl() + path
  const secondPath = secondPaths.get(key)
  if (secondPath) return getServicerUrl2() + secondPath
  if (key === 'getAppFile') return `${getServicerUrl()}AppClient/${storage.get('医院ID') ?? ''}/tallpine.apk`
  if (key === 'GetJianChaYX') return settings.filmViewer
  if (key === 'GetBingRenXXBySFZImage') return settings.cardRecognition
}

const table = new Proxy({} as Readonly<Record<ActionKey, string>>, {
  get: (_, key) => (typeof key === 'string' ? addressOf(key) : undefined)
})

/** The address of every action: `getActionUrl().GetZhuYuanBRList`. Each is built when it is read. */
export const getActionUrl = () => table

const nameIn = (url: string) => url.slice(url.lastIndexOf('/') + 1)

/** Whether a request changes nothing at the hospital. Requests to other servers count as reads. */
export function isRead(url: string): boolean {
  const isOurs = [getServicerUrl(), getServicerUrl2()].some(base => url.startsWith(base))
  return !isOurs || /^(YLT)?(Get|List|Exist)/i.test(nameIn(url)) || otherReads.includes(nameIn(url))
}

/** Whether a request changes something at the hospital and the user waits for its outcome. */
export const isSave = (url: string): boolean => !isRead(url) && !backgroundSaves.includes(nameIn(url))
