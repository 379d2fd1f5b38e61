import { readFile as readFromDisk } from 'node:fs/promises'
import { extname } from 'node:path'
import type { Hospital } from './hospital'

const types: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.pdf': 'application/pdf',
  '.html': 'text/html; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8'
}

/** An uploaded file, or a sample file from the folder `hospital/files`. */
export async function readFile(hospital: Hospital, path: string[]) {
  const file = hospital.files.get(['files', ...path].join('/')) ?? (await readSample(path))
  if (!file) return new Response('No such file', { status: 404 })
  return new Response(file.bytes, {
    headers: {
      'content-type': file.type || 'application/octet-stream',
      'content-security-policy': 'sandbox',
      'x-content-type-options': 'nosniff'
    }
  })
}

async function readSample(path: string[]) {
  if (path.some(part => !part || part.startsWith('.') || /[\\/]/.test(part))) return undefined
  const address = new URL(`./files/${path.map(encodeURIComponent).join('/')}`, import.meta.url)
  const bytes = await readFromDisk(address).catch(() => undefined)
  return bytes && { type: types[extname(address.pathname)] ?? '', bytes: new Uint8Array(bytes) }
}
