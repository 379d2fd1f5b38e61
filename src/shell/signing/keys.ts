import { commitChanges, diskName, readEntry } from '../disk'
import { toBase64, toUtf8 } from '../text'
import { noAccessText } from '../noAccessText'

const keyAlgorithm = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }

const entryKeyOf = (certificateId: string) => `certificates/${certificateId}`

export const digestOf = async (text: string) => toBase64(await crypto.subtle.digest('SHA-256', toUtf8(text)))

/** Creates a pair of keys. The private one can sign and be stored for a certificate, but no script can read it. */
export async function createKeyPair() {
  if (!diskName || !crypto.subtle) throw new Error(noAccessText('本机无法保存证书'))
  const { privateKey, publicKey } = await crypto.subtle.generateKey(keyAlgorithm, false, ['sign', 'verify'])
  return {
    jwk: await crypto.subtle.exportKey('jwk', publicKey),
    spki: toBase64(await crypto.subtle.exportKey('spki', publicKey)),
    async storePrivateKey(certificateId: string) {
      const isStored = await commitChanges([
        { table: 'databases', key: entryKeyOf(certificateId), content: privateKey }
      ])
      if (!isStored) throw new Error('本机无法保存证书')
    }
  }
}

/** Signs a text with the certificate's key. Resolves to the signature in Base64. */
export async function signWith(certificateId: string, text: string): Promise<string> {
  const key = await readEntry<CryptoKey>('databases', entryKeyOf(certificateId))
  if (!key) throw new Error('本机没有该证书的密钥，请更新证书')
  return toBase64(await crypto.subtle.sign(keyAlgorithm, key, toUtf8(text)))
}
