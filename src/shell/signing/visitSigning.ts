import { ask } from '../dialogs'
import { withTimeout } from '../withTimeout'
import { takeAnswer } from '../testAnswers'
import { certificateOf, failureOf, type Signer, type UserInfo } from './visitCertificate'

export interface Signed {
  /** 0 on success. */
  status: number
  stampPic?: string
  message?: string
}

export const signingPages = { renew: 0, download: 1, stamp: 3 } as const

/**
 * The kit that signs clinic visits. A test can give the answers of `existsCert`, `getUserInfo` and `signData` in
 * advance, under these names.
 */
export function visitSigning(signer: () => Signer) {
  const certificate = () => certificateOf(signer())

  async function show(page?: number) {
    const { default: SigningSheet } = await withTimeout(import('./SigningSheet.vue'))
    const props = { title: '电子签名', certificate: certificate(), drawsAtOnce: page === signingPages.stamp }
    await ask(SigningSheet, props)
  }

  return {
    existsCert: () => takeAnswer<boolean>('existsCert')?.value ?? certificate().exists(),

    /** When the service gives no user info, resolves to the reason. */
    getUserInfo: async (): Promise<UserInfo | Signed> =>
      takeAnswer<UserInfo>('getUserInfo')?.value ?? certificate().info().catch(failureOf),

    /** `uniqueIds` is the JSON text of a list. */
    signData: async ({ uniqueIds }: { uniqueIds: string }): Promise<Signed> =>
      takeAnswer<Signed>('signData')?.value ??
      certificate()
        .sign(JSON.parse(uniqueIds))
        .then(stampPic => ({ status: 0, stampPic }), failureOf),

    /** `openPage` and `openIndex` resolve when the user has closed the signing sheet. */
    openPage: ({ page }: { page: number }) => show(page),
    openIndex: () => show()
  }
}
