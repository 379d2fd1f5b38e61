import { request } from '../http'
import { preferences } from '../preferences'
import { createKey, digest, signWith } from './keys'

/** What each operation of the kit answers, as JSON text. */
export interface KitResult {
  /** 0 on success. */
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
  /** Name of the holder's certificate, once there is one. */
  certCN?: string
}

/** What the certificate authority answers. */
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

const MOST_WRONG_PINS = 5

const kept = (): Kept[] => JSON.parse(preferences.get('certificates') ?? '[]')
const names = () => kept().map(({ cn }) => cn)

/** Stores a certificate. A changed one keeps its position in the list. */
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

/** Manages the certificates on this phone that sign pending items. The authority only sees their public keys. */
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
    // A gateway may answer with a page or a refusal of its own.
    if (!answer.text.includes('"cn"')) fail('无法连接证书服务')
    return JSON.parse(answer.text) as Issued
  }

  async function issue(what: 'new' | 'regain', holder: Holder) {
    const { spki: publicKey, keepFor } = await createKey()
    const issued = await ask(what, holder, publicKey)
    await keepFor(issued.cn)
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
      return { sig: await signWith(cn, data), cert }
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
