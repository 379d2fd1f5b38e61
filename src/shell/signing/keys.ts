import { commit, disk, read } from '../disk'
import { base64, utf8 } from '../text'
import { whyWithheld } from '../withheld'

const curve = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }

const placeOf = (certificate: string) => `certificates/${certificate}`

export const digest = async (text: string) => base64(await crypto.subtle.digest('SHA-256', utf8(text)))

/** A new pair. Its private half can sign and be kept under the name of a certificate, but no script can read it out. */
export async function createKey() {
  if (!disk || !crypto.subtle) throw new Error(whyWithheld('本机无法保存证书'))
  const { privateKey, publicKey } = await crypto.subtle.generateKey(curve, false, ['sign', 'verify'])
  return {
    /** The public half, in the forms that services take. */
    jwk: await crypto.subtle.exportKey('jwk', publicKey),
    spki: base64(await crypto.subtle.exportKey('spki', publicKey)),
    async keepFor(certificate: string) {
      const isSaved = await commit([{ table: 'databases', key: placeOf(certificate), content: privateKey }])
      if (!isSaved) throw new Error('本机无法保存证书')
    }
  }
}

/** The signature in Base64, by the key of that certificate. */
export async function signWith(certificate: string, text: string): Promise<string> {
  const key = await read<CryptoKey>('databases', placeOf(certificate))
  if (!key) throw new Error('本机没有该证书的密钥，请更新证书')
  return base64(await crypto.subtle.sign(curve, key, utf8(text)))
}
