import { request } from '../http'
import { preferences } from '../preferences'
import { createKeyPair, digestOf, signWith } from './keys'

/** What each operation of the kit answers, as JSON text. */
export interface CertificateKitResult {
  /** 0 on success. */
  ret: number
  msg: string
  /** Names of the certificates on this phone. */
  cn?: string[]
  sig?: string
  cert?: string
}

export interface CertificateHolder {
  name: string
  cardID: string
  phone: string
  /** Name of the holder's certificate, once there is one. */
  certCN?: string
}

/** What the certificate authority answers. */
export interface IssuedCertificate {
  cn: string
  cert: string
  /** In milliseconds. */
  expires: number
}

interface StoredCertificate extends IssuedCertificate {
  publicKey: string
  pinDigest: string
  wrongPins: number
}

const MAX_WRONG_PINS = 5

const readCertificates = (): StoredCertificate[] => JSON.parse(preferences.get('certificates') ?? '[]')
const readCertificateNames = () => readCertificates().map(({ cn }) => cn)

/** Stores a certificate. A changed one keeps its position in the list. */
function storeCertificate(certificate: StoredCertificate) {
  const certificates = readCertificates()
  const position = readCertificateNames().indexOf(certificate.cn)
  certificates[position < 0 ? certificates.length : position] = certificate
  preferences.set('certificates', JSON.stringify(certificates))
}

function fail(message: string): never {
  throw new Error(message)
}
const certificateAt = (index: number) => readCertificates()[index] ?? fail('证书不存在')
const certificateOfHolder = ({ certCN = '' }: CertificateHolder) =>
  certificateAt(readCertificateNames().indexOf(certCN))

function createOperation<Params = void>(
  run: (params: Params) => Promise<Partial<CertificateKitResult> | void>
) {
  return (params: Params): Promise<string> =>
    run(params).then(
      result => JSON.stringify({ ret: 0, msg: '', ...result }),
      (error: Error) => JSON.stringify({ ret: 1, msg: error.message })
    )
}

/** Manages the certificates on this phone that sign pending items. The authority only sees their public keys. */
export function createCertificateKit(settings: {
  certificateAuthorityAddress: string
  certificatePin: string
}) {
  const loggedInNames = new Set<string>()

  async function requestCertificate(
    requestKind: 'new' | 'regain' | 'delay' | 'unlock',
    holder: CertificateHolder,
    publicKey: string
  ) {
    const answer = await request({
      method: 'POST',
      url: settings.certificateAuthorityAddress + requestKind,
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ ...holder, publicKey }),
      timeout: 30
    })
    if (!answer.ok) fail((answer.status === 422 && answer.body) || '无法连接证书服务')
    // A gateway may answer with a page or a refusal of its own.
    if (!answer.text.includes('"cn"')) fail('无法连接证书服务')
    return JSON.parse(answer.text) as IssuedCertificate
  }

  async function obtainCertificate(requestKind: 'new' | 'regain', holder: CertificateHolder) {
    const { spki: publicKey, storePrivateKey } = await createKeyPair()
    const issuedCertificate = await requestCertificate(requestKind, holder, publicKey)
    await storePrivateKey(issuedCertificate.cn)
    storeCertificate({
      ...issuedCertificate,
      publicKey,
      pinDigest: await digestOf(issuedCertificate.cn + settings.certificatePin),
      wrongPins: 0
    })
  }

  return {
    listCert: createOperation(async () => ({ cn: readCertificateNames() })),

    login: createOperation(async ({ index, password }: { index: number; password: string }) => {
      const certificate = certificateAt(index)
      if (certificate.pinDigest === (await digestOf(certificate.cn + password)))
        loggedInNames.add(certificate.cn)
      else {
        storeCertificate({ ...certificate, wrongPins: certificate.wrongPins + 1 })
        fail('证书密码错误')
      }
    }),

    sign: createOperation(async ({ index, data }: { index: number; data: string }) => {
      const { cn, cert, expires, wrongPins } = certificateAt(index)
      if (!loggedInNames.has(cn)) fail('证书未登录')
      if (wrongPins >= MAX_WRONG_PINS) fail('证书已锁定，请解锁')
      if (expires < Date.now()) fail('证书已过期，请延期')
      if (!data) fail('签名原文为空')
      return { sig: await signWith(cn, data), cert }
    }),

    doNew: createOperation((holder: CertificateHolder) => obtainCertificate('new', holder)),
    doRegain: createOperation((holder: CertificateHolder) => obtainCertificate('regain', holder)),

    doDelay: createOperation(async (holder: CertificateHolder) => {
      const certificate = certificateOfHolder(holder)
      storeCertificate({
        ...certificate,
        ...(await requestCertificate('delay', holder, certificate.publicKey))
      })
      return { cn: readCertificateNames() }
    }),

    doUnlock: createOperation(async (holder: CertificateHolder) => {
      const certificate = certificateOfHolder(holder)
      await requestCertificate('unlock', holder, certificate.publicKey)
      storeCertificate({ ...certificate, wrongPins: 0 })
    })
  }
}
