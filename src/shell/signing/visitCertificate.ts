import { request } from '../http'
import { preferences } from '../preferences'
import { createKey, signWith } from './keys'

/** Address of the e-signature service, and the person who signs. */
export interface Signer {
  service: string
  holder: string
}

export interface UserInfo {
  /** In milliseconds; `nowTime` is the service's clock. */
  endTime: number
  nowTime: number
  existsStamp: boolean
}

class SigningFailure extends Error {
  constructor(
    message: string,
    readonly status: number
  ) {
    super(message)
  }
}

/** One person's certificate for clinic visits on this phone. Its functions throw on failure. */
export function certificateOf({ service, holder }: Signer) {
  const storageKey = `signingCertificate ${holder}`
  const serial = () => preferences.get(storageKey) ?? ''

  async function ask<T>(operation: string, content: object = {}): Promise<T> {
    const body = JSON.stringify({ holder, serial: serial(), ...content })
    const headers = { 'Content-Type': 'application/json' }
    const answer = await request({ url: service + operation, headers, body, timeout: 30 })
    // A gateway may answer with a page or a refusal of its own.
    if (!answer.ok || !answer.text.includes('"status"')) throw new SigningFailure('无法连接签名服务', -1)
    const { status, message, data } = JSON.parse(answer.text)
    if (status !== 0) throw new SigningFailure(message, status)
    return data
  }

  return {
    exists: () => !!serial(),
    info: () => ask<UserInfo>('info'),

    /** Gets the first certificate, or a new one in place of the old. */
    async download() {
      const { jwk: publicKey, keepFor } = await createKey()
      const issued = await ask<{ serial: string }>('certificate', { publicKey })
      await keepFor(issued.serial)
      preferences.set(storageKey, issued.serial)
    },

    async setStamp(stampPic: string) {
      await ask('stamp', { stampPic, signature: await signWith(serial(), stampPic) })
    },

    /** Signs the digests of the service's documents with these ids, and resolves to the stamp's picture. */
    async sign(uniqueIds: string[]): Promise<string> {
      const digests = await ask<string[]>('digests', { uniqueIds })
      const signatures = await Promise.all(digests.map(digest => signWith(serial(), digest)))
      return ask<string>('sign', { uniqueIds, signatures })
    }
  }
}

export type Certificate = ReturnType<typeof certificateOf>

export const failureOf = (error: unknown) => ({
  status: error instanceof SigningFailure ? error.status : -1,
  message: error instanceof Error ? error.message : '签名失败'
})
