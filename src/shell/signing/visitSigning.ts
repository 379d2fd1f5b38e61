import { askInSheet } from '../dialogs'
import { withTimeout } from '../withTimeout'
import { takeTestAnswer } from '../testAnswers'
import { certificateOf, failureOf, type Signer, type CertificateInfo } from './visitCertificate'

export interface SigningResult {
  /** 0 on success. */
  status: number
  stampPic?: string
  message?: string
}

export const signingPageNumbers = { renew: 0, download: 1, stamp: 3 } as const

/**
 * The kit that signs clinic visits. A test can give the answers of `existsCert`, `getUserInfo` and `signData` in
 * advance, under these names.
 */
export function createSigningKit(currentSigner: () => Signer) {
  const currentCertificate = () => certificateOf(currentSigner())

  async function openSheet(pageNumber?: number) {
    const { default: SigningSheet } = await withTimeout(import('./SigningSheet.vue'))
    const props = {
      title: '电子签名',
      certificate: currentCertificate(),
      opensStampPad: pageNumber === signingPageNumbers.stamp
    }
    await askInSheet(SigningSheet, props)
  }

  return {
    existsCert: () => takeTestAnswer<boolean>('existsCert')?.value ?? currentCertificate().exists(),

    /** When the service gives no user info, resolves to the reason. */
    getUserInfo: async (): Promise<CertificateInfo | SigningResult> =>
      takeTestAnswer<CertificateInfo>('getUserInfo')?.value ??
      currentCertificate().loadInfo().catch(failureOf),

    /** `uniqueIds` is the JSON text of a list. */
    signData: async ({ uniqueIds }: { uniqueIds: string }): Promise<SigningResult> =>
      takeTestAnswer<SigningResult>('signData')?.value ??
      currentCertificate()
        .sign(JSON.parse(uniqueIds))
        .then(stampPic => ({ status: 0, stampPic }), failureOf),

    /** `openPage` and `openIndex` resolve when the user has closed the signing sheet. */
    openPage: ({ page }: { page: number }) => openSheet(page),
    openIndex: () => openSheet()
  }
}
