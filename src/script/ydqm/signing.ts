import type { Page } from '@/shell/page'
import { asText } from '../loose'
import { M_toast } from '../messages'
import { postFor } from '../post'
import type { SignatureItem } from '../rows/signatures'
import { session } from '../session'
import { checkYDQMZS, getYDQM, checkCertificateId } from './device'
import { checkYDQMZS_api, isServerHeld } from './held'

/** Signed copies of the items, in the same order, without those that the signing kit refuses. */
async function signedCopies(items: SignatureItem[]): Promise<SignatureItem[]> {
  if (!(isServerHeld() ? checkYDQMZS_api() : checkCertificateId())) return []
  const signer = {
    QianMingZT: 2,
    QianMingRID: session('ZhiGongID'),
    QianMingRXM: session('YongHuXM'),
    QianMingZSID: session('YongHuZSID')
  }
  if (isServerHeld()) return items.map(item => ({ ...item, ...signer, ZhengShuID: session('YongHuZS') }))
  const index = await checkYDQMZS()
  if (index === undefined) return []
  const signed = []
  for (const item of items) {
    const result = await getYDQM(asText(item.YuanWenSJ), index)
    if (result) signed.push({ ...item, ...signer, QianMingJG: result.sig!, ZhengShuID: result.cert ?? '' })
  }
  return signed
}

/** Signs and saves items. Resolves to whether any was signed and saved. */
export async function signItems(page: Page, items: SignatureItem[]): Promise<boolean> {
  const signed = await signedCopies(items).finally(page.holdForSave())
  if (!signed.length) return false
  if (!(await postFor(page).postSave('SaveYiDongQM', signed))) return false
  M_toast('签名成功')
  page.send('refreshYiDongQMList', {})
  return true
}
