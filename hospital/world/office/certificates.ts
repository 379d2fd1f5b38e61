import { createHmac, createPublicKey, randomBytes, verify } from 'node:crypto'
import { sampleSignKey } from '../../../config/sample'
import type { Issued } from '../../../src/shell/signing/deviceCertificates'
import type { Staff } from '../staff'

// The certificate authority stores nothing. It knows its certificates by their seal, so they survive a restart.

export const authorityName = '云溪数字证书认证中心'
const LIFETIME = 365 * 86_400_000

interface Certificate {
  cn: string
  expires: number
  /** '' when the authority holds the keys. */
  publicKey: string
}

const sealOf = (text: string) => createHmac('sha256', `${sampleSignKey} authority`).update(text).digest('hex')
const namePrefix = ({ name, id }: Staff) => `${name}@${sealOf(id).slice(0, 6)}`

export const newName = (holder: Staff) => namePrefix(holder) + randomBytes(2).toString('hex')
export const isHolder = (person: Staff, cn: unknown) => String(cn).startsWith(namePrefix(person))

export function issue(cn: string, now: Date, publicKey = ''): Issued {
  const expires = now.getTime() + LIFETIME
  const content = JSON.stringify({ cn, expires, publicKey } satisfies Certificate)
  return { cn, expires, cert: Buffer.from(sealOf(content) + content).toString('base64') }
}

/** Undefined for a certificate that the authority has not issued. */
export function readCertificate(cert: unknown): Certificate | undefined {
  const [, seal, content = ''] = /^(.{64})(.*)$/.exec(Buffer.from(String(cert), 'base64').toString()) ?? []
  return seal === sealOf(content) ? JSON.parse(content) : undefined
}

export function isSignedBy({ publicKey }: Certificate, text: string, signature: unknown): boolean {
  const key = createPublicKey({ key: Buffer.from(publicKey, 'base64'), format: 'der', type: 'spki' })
  const bytes = Buffer.from(String(signature), 'base64')
  return verify('sha256', Buffer.from(text), { key, dsaEncoding: 'ieee-p1363' }, bytes)
}
