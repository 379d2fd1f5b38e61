import { files } from '@/shell/files'
import { log } from '@/shell/system'
import { currentContext, resumeContext } from '@/shell/tapContext'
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

interface CacheEntry {
  dataTime?: string
  json?: unknown
  /** What a catalogue was requested with. */
  params?: unknown
}

const isFresh = ({ dataTime }: CacheEntry, cachePeriod?: CachePeriod) =>
  Number(currentPeriod(cachePeriod)) <= Number(dataTime)

const cachePathOf = (name: string) => `${getEmailCachePath()}${name}.txt`

/** Public API that no page here uses. */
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

/**
 * Returns a cached file's text. With a mode other than "1", the callback gets it later. Public API that no page here
 * uses.
 */
export function m_readTextfile(
  name: string,
  mode = '1',
  callback?: (text: string) => void
): string | undefined {
  const text = files.readText(cachePathOf(name))
  if (!mode || mode === '1') return text
  queueMicrotask(() => callback?.(text))
}

/**
 * Calls back synchronously: with the cached value and false, or with '' and true if it has to be fetched. Public API
 * that no page here uses.
 */
export function m_check_interfaceIsLoad(
  name: string,
  callback: (value: any, mustFetch: boolean) => void,
  cachePeriod?: CachePeriod
): void {
  const cacheEntry = readJson<CacheEntry>(m_readTextfile(name))
  if (cacheEntry && isFresh(cacheEntry, cachePeriod)) callback(cacheEntry.json, false)
  else callback('', true)
}

export interface CatalogueRequest {
  /** "interface_" and the action, then "_" and each value by which several lists are kept at a time. */
  cacheName: string
  cachePeriod?: CachePeriod
  action: ActionKey
  params?: unknown
}

/**
 * Loads a large, slowly changing list only once a day or hour. An empty list isn't cached, and one that was requested
 * with other parameters is replaced: one patient's diagnoses take the place of another's.
 */
export async function loadCatalogue<Row = any>(
  { postList }: Pick<Service, 'postList'>,
  { cacheName, cachePeriod, action, params }: CatalogueRequest
): Promise<Row[] | undefined> {
  const path = cachePathOf(`${cacheName}_${session('CS_HospitalID')}`)
  const context = currentContext()
  const file = await files.read(path)
  // A browser may have lost the file's content.
  const cacheEntry = readJson<CacheEntry>(await file?.text().catch(() => ''))
  await resumeContext(context)
  const isForSameParams = JSON.stringify(cacheEntry?.params) === JSON.stringify(params)
  if (cacheEntry && isForSameParams && isFresh(cacheEntry, cachePeriod)) return cacheEntry.json as Row[]
  const rows: Row[] | undefined = await postList(action, params, { progress: 'modal' })
  const newEntry: CacheEntry = { dataTime: currentPeriod(cachePeriod), params, json: rows }
  // A binary file, because every start reads all texts into memory.
  if (rows?.length) void files.write(path, new Blob([JSON.stringify(newEntry)]))
  return rows
}
