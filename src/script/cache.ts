import { files } from '@/shell/files'
import { log } from '@/shell/system'
import { getEmailCachePath } from './addresses'
import type { Service } from './api'
import type { ActionKey } from './actions'
import { dateToStr } from './dates'
import { readJson } from './json'
import { session } from './session'

/** How long a cached answer is valid: for the rest of the day, or of the hour "h" or minute "m". */
export type Granularity = 'h' | 'm'

const stamp = (granularity?: Granularity) =>
  dateToStr(new Date(), { h: 'yyyyMMddhh', m: 'yyyyMMddhhmm', day: 'yyyyMMdd' }[granularity ?? 'day'])

const pathOf = (name: string) => `${getEmailCachePath()}${name}.txt`

export async function m_writeTextfile(
  name: string,
  value: unknown,
  done?: () => void,
  granularity?: Granularity
): Promise<void> {
  const text = JSON.stringify({ dataTime: stamp(granularity), json: value })
  if (!(await files.write(pathOf(name), text))) return
  log(`Cached ${name}`)
  done?.()
}

/** Returns a cached file's text. With a mode other than "1", the callback gets it later. */
export function m_readTextfile(
  name: string,
  mode = '1',
  callback?: (text: string) => void
): string | undefined {
  const text = files.readText(pathOf(name))
  if (!mode || mode === '1') return text
  queueMicrotask(() => callback?.(text))
}

/** Calls back synchronously: with the cached value and false, or with '' and true if it has to be fetched. */
export function m_check_interfaceIsLoad(
  name: string,
  callback: (value: any, mustFetch: boolean) => void,
  granularity?: Granularity
): void {
  const record = readJson<{ dataTime?: string; json?: unknown }>(m_readTextfile(name))
  if (record && Number(stamp(granularity)) <= Number(record.dataTime)) callback(record.json, false)
  else callback('', true)
}

export interface Catalogue {
  /** "interface_" and the action, then "_" and each value that the answer depends on. */
  cacheName: string
  granularity?: Granularity
  action: ActionKey
  params?: unknown
}

/** Loads a large, slowly changing list only once a day or hour. An empty list isn't cached. */
export async function cachedCatalogue<Row = any>(
  { postList }: Pick<Service, 'postList'>,
  { cacheName, granularity, action, params }: Catalogue
): Promise<Row[] | undefined> {
  const name = `${cacheName}_${session('CS_HospitalID')}`
  let cached: unknown
  m_check_interfaceIsLoad(name, value => (cached = value), granularity)
  if (Array.isArray(cached) && cached.length) return cached
  const rows: Row[] | undefined = await postList(action, params, { progress: 'modal' })
  if (rows?.length) void m_writeTextfile(name, rows, undefined, granularity)
  return rows
}
