import { request } from '../http'
import { preferences } from '../preferences'
import { createKeyPair, signWith } from './keys'

/** Address of the e-signature service, and the id of the person who signs. */
export interface Signer {
  serviceAddress: string
  holderId: string
}

export interface CertificateInfo {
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
export function certificateOf({ serviceAddress, holderId }: Signer) {
  const preferenceKey = `signingCertificate ${holderId}`
  const readSerial = () => preferences.get(preferenceKey) ?? ''

  async function requestService<T>(operation: string, content: object = {}): Promise<T> {
    const body = JSON.stringify({ holder: holderId, serial: readSerial(), ...content })
    const headers = { 'Content-Type': 'application/json' }
    const answer = await request({ url: serviceAddress + operation, headers, body, timeout: 30 })
    // A gateway may answer with a page or a refusal of its own.
    if (!answer.ok || !answer.text.includes('"status"')) throw new SigningFailure('无法连接签名服务', -1)
    const { status, message, data } = JSON.parse(answer.text)
    if (status !== 0) throw new SigningFailure(message, status)
    return data
  }

  return {
    exists: () => !!readSerial(),
    loadInfo: () => requestService<CertificateInfo>('info'),

    /** Gets the first certificate, or a new one in place of the old. */
    async download() {
      const { jwk: publicKey, storePrivateKey } = await createKeyPair()
      const issuedCertificate = await requestService<{ serial: string }>('certificate', { publicKey })
      await storePrivateKey(issuedCertificate.serial)
      preferences.set(preferenceKey, issuedCertificate.serial)
    },

    async setStamp(stampPic: string) {
      await requestService('stamp', { stampPic, signature: await signWith(readSerial(), stampPic) })
    },

    /** Signs the digests of the service's documents with these ids, and resolves to the stamp's picture. */
    async sign(uniqueIds: string[]): Promise<string> {
      const digests = await requestService<string[]>('digests', { uniqueIds })
      const signatures = await Promise.all(digests.map(digest => signWith(readSerial(), digest)))
      return requestService<string>('sign', { uniqueIds, signatures })
    }
  }
}

export type Certificate = ReturnType<typeof certificateOf>

export const failureOf = (error: unknown) => ({
  status: error instanceof SigningFailure ? error.status : -1,
  message: error instanceof Error ? error.message : '签名失败'
})
