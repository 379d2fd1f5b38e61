import { readFile as readFromDisk } from 'node:fs/promises'
import { extname } from 'node:path'
import type { Hospital } from './hospital'

const contentTypes: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.pdf': 'application/pdf',
  '.html': 'text/html; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8'
}

/** An uploaded file, or a sample file from the folder `hospital/files`. */
export async function answerFile(hospital: Hospital, pathSegments: string[]) {
  const storedFile = hospital.files.get(['files', ...pathSegments].join('/'))
  const file = storedFile ?? (await readSampleFile(pathSegments))
  if (!file) return new Response('No such file', { status: 404 })
  return new Response(file.bytes, {
    headers: {
      'content-type': file.type || 'application/octet-stream',
      // Browsers reuse a file that is this old for months, unless the app asks for the latest one.
      ...(storedFile && { 'last-modified': 'Wed, 01 Jan 2020 00:00:00 GMT' }),
      'content-security-policy': 'sandbox',
      'x-content-type-options': 'nosniff'
    }
  })
}

async function readSampleFile(pathSegments: string[]) {
  if (pathSegments.some(segment => !segment || segment.startsWith('.') || /[\\/]/.test(segment)))
    return undefined
  const fileUrl = new URL(`./files/${pathSegments.map(encodeURIComponent).join('/')}`, import.meta.url)
  const bytes = await readFromDisk(fileUrl).catch(() => undefined)
  return bytes && { type: contentTypes[extname(fileUrl.pathname)] ?? '', bytes: new Uint8Array(bytes) }
}
