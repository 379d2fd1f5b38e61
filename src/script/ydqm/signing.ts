import type { Page } from '@/shell/page'
import { asText } from '../serviceValue'
import { M_toast } from '../messages'
import { postMethodsFor } from '../post'
import type { SignatureItem } from '../rows/signatures'
import { session } from '../session'
import { checkYDQMZS, getYDQM, checkCertificateId } from './device'
import { checkYDQMZS_api, usesServerCertificate } from './held'

/** Signed copies of the items, in the same order, without those that the signing kit refuses. */
async function signCopies(items: SignatureItem[]): Promise<SignatureItem[]> {
  if (!(usesServerCertificate() ? checkYDQMZS_api() : checkCertificateId())) return []
  const signatureFields = {
    QianMingZT: 2,
    QianMingRID: session('ZhiGongID'),
    QianMingRXM: session('YongHuXM'),
    QianMingZSID: session('YongHuZSID')
  }
  if (usesServerCertificate())
    return items.map(item => ({ ...item, ...signatureFields, ZhengShuID: session('YongHuZS') }))
  const certificateIndex = await checkYDQMZS()
  if (certificateIndex === undefined) return []
  const signedItems = []
  for (const item of items) {
    const result = await getYDQM(asText(item.YuanWenSJ), certificateIndex)
    if (result)
      signedItems.push({
        ...item,
        ...signatureFields,
        QianMingJG: result.sig!,
        ZhengShuID: result.cert ?? ''
      })
  }
  return signedItems
}

/** Signs and saves items. Resolves to whether any was signed and saved. */
export async function signItems(page: Page, items: SignatureItem[]): Promise<boolean> {
  const signedItems = await signCopies(items).finally(page.holdForSave())
  if (!signedItems.length) return false
  if (!(await postMethodsFor(page).postSave('SaveYiDongQM', signedItems))) return false
  M_toast('签名成功')
  page.send('refreshYiDongQMList', {})
  return true
}
