import { files } from './files'
import { currentContext, resumeContext } from './tapContext'

export interface HttpRequest {
  method?: 'GET' | 'POST'
  url: string
  headers?: Record<string, string>
  body?: string
  /** Form fields, in place of a body. */
  form?: Record<string, string>
  /** Multipart upload: local path by field. */
  files?: Record<string, string>
  /** Seconds. */
  timeout?: number
  /** Encoding of an answer that is not UTF-8. */
  encoding?: string
  /** On a slow connection all other requests go first. */
  priority?: 'low'
}

/** Failure codes: 1 time-out, 2 refused, 3 unreadable, 0 no connection and everything else. */
export type HttpAnswer =
  { ok: true; status: number; text: string } | { ok: false; code: number; status: number; body: string }

/** Sends a request and never throws: a failure is returned, with the body of an error answer. */
export async function request(options: HttpRequest): Promise<HttpAnswer> {
  const { url, headers, timeout: timeoutSeconds = 100, encoding, priority } = options
  const context = currentContext()
  const timeoutSignal = AbortSignal.timeout(timeoutSeconds * 1000)
  let status = 0
  const createFailure = (code: number, body = ''): HttpAnswer => ({ ok: false, code, status, body })
  try {
    const body = await bodyOf(options)
    const method = options.method ?? (body === undefined ? 'GET' : 'POST')
    const answer = await fetch(toReachableUrl(url), {
      method,
      headers,
      body,
      priority,
      cache: 'no-store',
      signal: timeoutSignal
    })
    status = answer.status
    const reader = encoding ? undefined : byteReaderOf(answer)
    const text = reader ? await readInPieces(reader) : decodeText(await answer.arrayBuffer(), encoding)
    if (!answer.ok) return createFailure(status === 401 || status === 403 ? 2 : 0, text ?? '')
    return text === undefined ? createFailure(3) : { ok: true, status, text }
  } catch {
    return createFailure(timeoutSignal.aborted ? 1 : 0)
  } finally {
    await resumeContext(context)
  }
}

const RETRY_DURATION = 15_000
const isConnectionFailure = (answer: HttpAnswer) => !answer.ok && answer.code < 2 && answer.status < 400

/** Repeats a request for up to 15 seconds while the connection fails. Only for requests that may arrive twice. */
export async function requestWithRetry(options: HttpRequest): Promise<HttpAnswer> {
  let answer = await request(options)
  const deadline = Date.now() + RETRY_DURATION
  while (isConnectionFailure(answer) && Date.now() < deadline) {
    await new Promise(resolve => setTimeout(resolve, 1000))
    answer = await request(options)
  }
  return answer
}

function byteReaderOf({ body }: Response) {
  try {
    return body?.getReader({ mode: 'byob' })
  } catch {
    // Older browsers can't read an answer in pieces.
    return undefined
  }
}

/** Decodes through one small buffer while the answer arrives: a long list takes a third less time than in one piece. */
async function readInPieces(reader: ReadableStreamBYOBReader) {
  const decoder = new TextDecoder('utf-8', { fatal: true })
  let buffer = new ArrayBuffer(32_768)
  let text = ''
  for (;;) {
    const { value, done } = await reader.read(new Uint8Array(buffer))
    try {
      text += decoder.decode(value, { stream: !done })
    } catch {
      reader.cancel().catch(() => {})
      return undefined
    }
    if (done) return text
    buffer = value.buffer
  }
}

function decodeText(bytes: ArrayBuffer, encoding?: string) {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return encoding && new TextDecoder(encoding).decode(bytes)
  }
}

async function bodyOf({ body, form, files: uploads }: HttpRequest) {
  if (form) return new URLSearchParams(form)
  if (!uploads) return body
  const formData = new FormData()
  for (const [field, localPath] of Object.entries(uploads)) {
    const path = files.fromLocalPath(localPath)
    const file = await files.read(path)
    if (!file) throw new Error(`No file ${localPath}`)
    formData.append(field, file, path.split('/').pop())
  }
  return formData
}

const relayedHosts: string[] = (import.meta.env.VITE_RELAY_HOSTS ?? '').split(/[\s,]+/).filter(Boolean)

/** Some outside services refuse pages of other sites (CORS): the app's own server relays these requests. */
export function toReachableUrl(url: string): string {
  const host = /^https?:\/\/([^/?#]+)/i.exec(url)?.[1] ?? ''
  return relayedHosts.includes(host) ? `${import.meta.env.BASE_URL}relay?${encodeURIComponent(url)}` : url
}
