import { request } from '../http'
import { preferences } from '../preferences'
import { createKey, signWith } from './keys'

/** Where the e-signature service answers, and who signs. */
export interface Signer {
  service: string
  holder: string
}

export interface UserInfo {
  /** Milliseconds; the time now is the service's. */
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

/** One person's certificate for clinic visits on this phone. What fails, throws. */
export function certificateOf({ service, holder }: Signer) {
  const place = `signingCertificate ${holder}`
  const serial = () => preferences.get(place) ?? ''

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

    /** The first certificate, or one in place of the former. */
    async download() {
      const { jwk: publicKey, keepFor } = await createKey()
      const issued = await ask<{ serial: string }>('certificate', { publicKey })
      await keepFor(issued.serial)
      preferences.set(place, issued.serial)
    },

    async setStamp(stampPic: string) {
      await ask('stamp', { stampPic, signature: await signWith(serial(), stampPic) })
    },

    /** Signs the digest of what was registered under each identifier; answers the stamp. */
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
