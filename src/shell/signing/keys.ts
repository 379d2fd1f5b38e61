const curve = { name: 'ECDSA', namedCurve: 'P-256', hash: 'SHA-256' }

const result = <T>(request: IDBRequest<T>) =>
  new Promise<T>((resolve, reject) => {
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })

async function withKeys<T>(work: (keys: IDBObjectStore) => IDBRequest<T>): Promise<T> {
  const opening = indexedDB.open('signing')
  opening.onupgradeneeded = () => opening.result.createObjectStore('keys')
  const database = await result(opening)
  try {
    return await result(work(database.transaction('keys', 'readwrite').objectStore('keys')))
  } finally {
    database.close()
  }
}

/** A new pair. Its private half can sign and be kept, but no script can read it out. */
export async function createKey() {
  const { privateKey, publicKey } = await crypto.subtle.generateKey(curve, false, ['sign', 'verify'])
  return {
    publicKey: await crypto.subtle.exportKey('jwk', publicKey),
    keep: (serial: string) => withKeys(keys => keys.put(privateKey, serial))
  }
}

/** The signature in Base64, by the key of that certificate. */
export async function signWith(serial: string, text: string): Promise<string> {
  const key = await withKeys<CryptoKey | undefined>(keys => keys.get(serial))
  if (!key) throw new Error('本机没有该证书的密钥，请更新证书')
  const signature = await crypto.subtle.sign(curve, key, new TextEncoder().encode(text))
  return btoa(String.fromCharCode(...new Uint8Array(signature)))
}
