import { createHmac, createPublicKey, randomBytes, verify } from 'node:crypto'
import { sampleSignKey } from '../../../config/sample'
import type { IssuedCertificate } from '../../../src/shell/signing/deviceCertificates'
import type { Staff } from '../staff'

// The certificate authority stores nothing. It knows its certificates by their seal, so they survive a restart.

export const authorityName = '云溪数字证书认证中心'
const LIFETIME_IN_MS = 365 * 86_400_000

interface Certificate {
  cn: string
  expires: number
  /** '' when the authority holds the keys. */
  publicKey: string
}

const hmacOf = (text: string) => createHmac('sha256', `${sampleSignKey} authority`).update(text).digest('hex')
const namePrefixOf = ({ name, id }: Staff) => `${name}@${hmacOf(id).slice(0, 6)}`

export const createCertificateName = (holder: Staff) => namePrefixOf(holder) + randomBytes(2).toString('hex')
export const isHolder = (person: Staff, commonName: unknown) =>
  String(commonName).startsWith(namePrefixOf(person))

export function issueCertificate(commonName: string, now: Date, publicKey = ''): IssuedCertificate {
  const expires = now.getTime() + LIFETIME_IN_MS
  const content = JSON.stringify({ cn: commonName, expires, publicKey } satisfies Certificate)
  return { cn: commonName, expires, cert: Buffer.from(hmacOf(content) + content).toString('base64') }
}

/** Undefined for a certificate that the authority has not issued. */
export function readCertificate(cert: unknown): Certificate | undefined {
  const [, hmac, content = ''] = /^(.{64})(.*)$/.exec(Buffer.from(String(cert), 'base64').toString()) ?? []
  return hmac === hmacOf(content) ? JSON.parse(content) : undefined
}

export function isSignedBy({ publicKey }: Certificate, text: string, signature: unknown): boolean {
  const key = createPublicKey({ key: Buffer.from(publicKey, 'base64'), format: 'der', type: 'spki' })
  const bytes = Buffer.from(String(signature), 'base64')
  return verify('sha256', Buffer.from(text), { key, dsaEncoding: 'ieee-p1363' }, bytes)
}
