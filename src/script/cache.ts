import { files } from '@/shell/files'
import { log } from '@/shell/system'
import { getEmailCachePath } from './addresses'
import type { Service } from './api'
import type { ActionKey } from './actions'
import { dateToStr } from './dates'
import { readJson } from './json'
import { session } from './session'

/** How long a cached answer is valid: for the rest of the day, or of the hour "h" or minute "m". */
export type CachePeriod = 'h' | 'm'

const currentPeriod = (cachePeriod?: CachePeriod) =>
  dateToStr(new Date(), { h: 'yyyyMMddhh', m: 'yyyyMMddhhmm', day: 'yyyyMMdd' }[cachePeriod ?? 'day'])

const cachePathOf = (name: string) => `${getEmailCachePath()}${name}.txt`

export async function m_writeTextfile(
  name: string,
  value: unknown,
  onDone?: () => void,
  cachePeriod?: CachePeriod
): Promise<void> {
  const text = JSON.stringify({ dataTime: currentPeriod(cachePeriod), json: value })
  if (!(await files.write(cachePathOf(name), text))) return
  log(`Cached ${name}`)
  onDone?.()
}

/** Returns a cached file's text. With a mode other than "1", the callback gets it later. */
export function m_readTextfile(
  name: string,
  mode = '1',
  callback?: (text: string) => void
): string | undefined {
  const text = files.readText(cachePathOf(name))
  if (!mode || mode === '1') return text
  queueMicrotask(() => callback?.(text))
}

/** Calls back synchronously: with the cached value and false, or with '' and true if it has to be fetched. */
export function m_check_interfaceIsLoad(
  name: string,
  callback: (value: any, mustFetch: boolean) => void,
  cachePeriod?: CachePeriod
): void {
  const cacheEntry = readJson<{ dataTime?: string; json?: unknown }>(m_readTextfile(name))
  if (cacheEntry && Number(currentPeriod(cachePeriod)) <= Number(cacheEntry.dataTime))
    callback(cacheEntry.json, false)
  else callback('', true)
}

export interface CatalogueRequest {
  /** "interface_" and the action, then "_" and each value that the answer depends on. */
  cacheName: string
  cachePeriod?: CachePeriod
  action: ActionKey
  params?: unknown
}

/** Loads a large, slowly changing list only once a day or hour. An empty list isn't cached. */
export async function loadCatalogue<Row = any>(
  { postList }: Pick<Service, 'postList'>,
  { cacheName, cachePeriod, action, params }: CatalogueRequest
): Promise<Row[] | undefined> {
  const cacheFileName = `${cacheName}_${session('CS_HospitalID')}`
  let cachedRows: unknown
  m_check_interfaceIsLoad(cacheFileName, value => (cachedRows = value), cachePeriod)
  if (Array.isArray(cachedRows) && cachedRows.length) return cachedRows
  const rows: Row[] | undefined = await postList(action, params, { progress: 'modal' })
  if (rows?.length) void m_writeTextfile(cacheFileName, rows, undefined, cachePeriod)
  return rows
}
