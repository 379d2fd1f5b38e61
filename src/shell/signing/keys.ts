import { commit, disk, read } from '../disk'
import { base64, utf8 } from '../text'
import { whyWithheld } from '../withheld'

const curve = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }

const storageKeyOf = (certificate: string) => `certificates/${certificate}`

export const digest = async (text: string) => base64(await crypto.subtle.digest('SHA-256', utf8(text)))

/** Creates a pair of keys. The private one can sign and be stored for a certificate, but no script can read it. */
export async function createKey() {
  if (!disk || !crypto.subtle) throw new Error(whyWithheld('本机无法保存证书'))
  const { privateKey, publicKey } = await crypto.subtle.generateKey(curve, false, ['sign', 'verify'])
  return {
    jwk: await crypto.subtle.exportKey('jwk', publicKey),
    spki: base64(await crypto.subtle.exportKey('spki', publicKey)),
    async keepFor(certificate: string) {
      const isSaved = await commit([
        { table: 'databases', key: storageKeyOf(certificate), content: privateKey }
      ])
      if (!isSaved) throw new Error('本机无法保存证书')
    }
  }
}

/** Signs a text with the certificate's key. Resolves to the signature in Base64. */
export async function signWith(certificate: string, text: string): Promise<string> {
  const key = await read<CryptoKey>('databases', storageKeyOf(certificate))
  if (!key) throw new Error('本机没有该证书的密钥，请更新证书')
  return base64(await crypto.subtle.sign(curve, key, utf8(text)))
}
