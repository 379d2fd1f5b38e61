import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import { groups, otherPaths, otherReads, otherSecondPaths, sideSaves } from './actionTable'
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
 * Developer mode: the test service answers, and chosen requests are shown. Only a debug build has the page that ends it: a
 * phone that has run one under this address would else save at the test service for good.
 */
export const isDevelopMode = () => session('CS_DevelopMode') === 'true' && system.debug

/** Base of the main service as it is set now. */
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

/** Changes nothing at the hospital. What lies elsewhere is only read. */
export function isRead(url: string): boolean {
  const isOurs = [getServicerUrl(), getServicerUrl2()].some(base => url.startsWith(base))
  return !isOurs || /^(YLT)?(Get|List|Exist)/i.test(nameIn(url)) || otherReads.includes(nameIn(url))
}

/** Changes something, and the user waits for it. */
export const isSave = (url: string): boolean => !isRead(url) && !sideSaves.includes(nameIn(url))
