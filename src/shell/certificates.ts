import { commit, disk, read } from './disk'
import { request } from './http'
import { preferences } from './preferences'

/** What every operation answers, as JSON text. */
export interface KitResult {
  /** 0: done. */
  ret: number
  msg: string
  /** Names of the certificates on this phone. */
  cn?: string[]
  sig?: string
  cert?: string
}

export interface Holder {
  name: string
  cardID: string
  phone: string
  /** Name of the certificate, once there is one. */
  certCN?: string
}

/** What the authority answers. */
export interface Issued {
  cn: string
  cert: string
  /** In milliseconds. */
  expires: number
}

interface Kept extends Issued {
  publicKey: string
  pinDigest: string
  wrongPins: number
}

const curve = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }
const MOST_WRONG_PINS = 5

const bytesOf = (text: string) => new TextEncoder().encode(text)
const base64 = (bytes: ArrayBuffer) => btoa(String.fromCharCode(...new Uint8Array(bytes)))
const digest = async (text: string) => base64(await crypto.subtle.digest('SHA-256', bytesOf(text)))

const kept = (): Kept[] => JSON.parse(preferences.get('certificates') ?? '[]')
const names = () => kept().map(({ cn }) => cn)
const keyPlace = (cn: string) => `certificates/${cn}`

/** A certificate keeps its position. */
function keep(certificate: Kept) {
  const all = kept()
  const position = names().indexOf(certificate.cn)
  all[position < 0 ? all.length : position] = certificate
  preferences.set('certificates', JSON.stringify(all))
}

function fail(message: string): never {
  throw new Error(message)
}
const at = (index: number) => kept()[index] ?? fail('证书不存在')
const ownedBy = ({ certCN = '' }: Holder) => at(names().indexOf(certCN))

function operation<Order = void>(run: (order: Order) => Promise<Partial<KitResult> | void>) {
  return (order: Order): Promise<string> =>
    run(order).then(
      result => JSON.stringify({ ret: 0, msg: '', ...result }),
      (error: Error) => JSON.stringify({ ret: 1, msg: error.message })
    )
}

/**
 * Signing certificates of this phone. The browser makes their private keys and lets nobody read them, the app
 * included; the authority only ever sees the public ones.
 */
export function certificateKit(setup: { certificateAuthority: string; certificatePin: string }) {
  const loggedIn = new Set<string>()

  async function ask(what: 'new' | 'regain' | 'delay' | 'unlock', holder: Holder, publicKey: string) {
    const answer = await request({
      method: 'POST',
      url: setup.certificateAuthority + what,
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ ...holder, publicKey }),
      timeout: 30
    })
    if (!answer.ok) fail((answer.status === 422 && answer.body) || '无法连接证书服务')
    return JSON.parse(answer.text) as Issued
  }

  async function issue(what: 'new' | 'regain', holder: Holder) {
    if (!disk || !crypto.subtle) fail('本机无法保存证书')
    const pair = await crypto.subtle.generateKey(curve, false, ['sign', 'verify'])
    const publicKey = base64(await crypto.subtle.exportKey('spki', pair.publicKey))
    const issued = await ask(what, holder, publicKey)
    const isSaved = await commit([{ table: 'databases', key: keyPlace(issued.cn), content: pair.privateKey }])
    if (!isSaved) fail('本机无法保存证书')
    keep({ ...issued, publicKey, pinDigest: await digest(issued.cn + setup.certificatePin), wrongPins: 0 })
  }

  return {
    listCert: operation(async () => ({ cn: names() })),

    login: operation(async ({ index, password }: { index: number; password: string }) => {
      const certificate = at(index)
      if (certificate.pinDigest === (await digest(certificate.cn + password))) loggedIn.add(certificate.cn)
      else {
        keep({ ...certificate, wrongPins: certificate.wrongPins + 1 })
        fail('证书密码错误')
      }
    }),

    sign: operation(async ({ index, data }: { index: number; data: string }) => {
      const { cn, cert, expires, wrongPins } = at(index)
      if (!loggedIn.has(cn)) fail('证书未登录')
      if (wrongPins >= MOST_WRONG_PINS) fail('证书已锁定，请解锁')
      if (expires < Date.now()) fail('证书已过期，请延期')
      if (!data) fail('签名原文为空')
      const key = (await read<CryptoKey>('databases', keyPlace(cn))) ?? fail('证书密钥已丢失')
      return { sig: base64(await crypto.subtle.sign(curve, key, bytesOf(data))), cert }
    }),

    doNew: operation((holder: Holder) => issue('new', holder)),
    doRegain: operation((holder: Holder) => issue('regain', holder)),

    doDelay: operation(async (holder: Holder) => {
      const certificate = ownedBy(holder)
      keep({ ...certificate, ...(await ask('delay', holder, certificate.publicKey)) })
      return { cn: names() }
    }),

    doUnlock: operation(async (holder: Holder) => {
      const certificate = ownedBy(holder)
      await ask('unlock', holder, certificate.publicKey)
      keep({ ...certificate, wrongPins: 0 })
    })
  }
}
