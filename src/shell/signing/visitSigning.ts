import { ask } from '../dialogs'
import { inTime } from '../inTime'
import { takeAnswer } from '../testAnswers'
import { certificateOf, failureOf, type Signer, type UserInfo } from './visitCertificate'

export interface Signed {
  /** 0 on success. */
  status: number
  stampPic?: string
  message?: string
}

/** Pages of the e-signature service. */
export const signingPages = { renew: 0, download: 1, stamp: 3 } as const

/**
 * The kit that signs clinic visits. A test can give the answers of `existsCert`, `getUserInfo` and `signData` in
 * advance, under these names.
 */
export function visitSigning(signer: () => Signer) {
  const certificate = () => certificateOf(signer())

  async function show(page?: number) {
    const { default: SigningSheet } = await inTime(import('./SigningSheet.vue'))
    const props = { title: '电子签名', certificate: certificate(), drawsAtOnce: page === signingPages.stamp }
    await ask(SigningSheet, props)
  }

  return {
    existsCert: () => takeAnswer<boolean>('existsCert')?.value ?? certificate().exists(),

    /** Or, when the service can't tell, why not. */
    getUserInfo: async (): Promise<UserInfo | Signed> =>
      takeAnswer<UserInfo>('getUserInfo')?.value ?? certificate().info().catch(failureOf),

    /** `uniqueIds` is the JSON text of a list. */
    signData: async ({ uniqueIds }: { uniqueIds: string }): Promise<Signed> =>
      takeAnswer<Signed>('signData')?.value ??
      certificate()
        .sign(JSON.parse(uniqueIds))
        .then(stampPic => ({ status: 0, stampPic }), failureOf),

    /** These two end when the user has left the service's screens. */
    openPage: ({ page }: { page: number }) => show(page),
    openIndex: () => show()
  }
}
