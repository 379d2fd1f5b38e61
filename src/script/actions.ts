import { storage } from '@/shell/storage'
import { system } from '@/shell/system'
import {
  actionGroups,
  irregularPaths,
  irregularReadNames,
  irregularSecondPaths,
  backgroundSaveNames
} from './actionTable'
import { session } from './session'
import { settings } from './settings'

export type ActionKey =
  | (typeof actionGroups)[number]['keys'][number]
  | keyof typeof irregularPaths
  | keyof typeof irregularSecondPaths
  | 'getAppFile'
  | 'GetJianChaYX'
  | 'GetBingRenXXBySFZImage'

const mainPaths = new Map<string, string>(Object.entries(irregularPaths))
const secondPaths = new Map<string, string>(Object.entries(irregularSecondPaths))
for (const { base, prefix, keys } of actionGroups)
  for (const key of keys) (base === 'main' ? mainPaths : secondPaths).set(key, prefix + key)

/**
 * Developer mode: requests go to the test service, and chosen ones are shown. Only debug builds have the page that
 * ends it, so other builds ignore it: on a phone that once ran a debug build, they would save to the test service.
 */
export const isDevelopMode = () => session('CS_DevelopMode') === 'true' && system.debug

export const getServicerUrl = () =>
  isDevelopMode() ? session('CS_ServicerTestURL') : session('CS_ServicerURL') || settings.serviceAddress

export const getServicerUrl2 = () => settings.secondServiceAddress

function actionAddressOf(actionKey: string): string | undefined {
  const path = mainPaths.get(actionKey)
  if (path) return getServicerUrl() + path
  const secondPath = secondPaths.get(actionKey)
  if (secondPath) return getServicerUrl2() + secondPath
  if (actionKey === 'getAppFile')
    return `${getServicerUrl()}AppClient/${storage.get('医院ID') ?? ''}/tallpine.apk`
  if (actionKey === 'GetJianChaYX') return settings.filmViewerAddress
  if (actionKey === 'GetBingRenXXBySFZImage') return settings.cardRecognitionAddress
}

const addressByAction = new Proxy({} as Readonly<Record<ActionKey, string>>, {
  get: (_, key) => (typeof key === 'string' ? actionAddressOf(key) : undefined)
})

/** The address of every action: `getActionUrl().GetZhuYuanBRList`. Each is built when it is read. */
export const getActionUrl = () => addressByAction

const actionNameOf = (url: string) => url.slice(url.lastIndexOf('/') + 1)

/** Whether a request changes nothing at the hospital. Requests to other servers count as reads. */
export function isReadRequest(url: string): boolean {
  const isHospitalService = [getServicerUrl(), getServicerUrl2()].some(base => url.startsWith(base))
  return (
    !isHospitalService ||
    /^(YLT)?(Get|List|Exist)/i.test(actionNameOf(url)) ||
    irregularReadNames.includes(actionNameOf(url))
  )
}

/** Whether a request changes something at the hospital and the user waits for its outcome. */
export const isSaveRequest = (url: string): boolean =>
  !isReadRequest(url) && !backgroundSaveNames.includes(actionNameOf(url))
