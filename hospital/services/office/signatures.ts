import type { SignatureItem, SignatureListAnswer } from '../../../src/script/rows/signatures'
import { serverDate } from '../../dates'
import { institutionProfileOf } from '../../institutions'
import { defineActions, refuse, type Context } from '../../service'
import { isHolder, isSignedBy, readCertificate } from '../../world/office/certificates'
import { signatureItemsOf } from '../../world/office/signatures'

/** The item that a row signs, if its signature is valid. */
function findVerifiedItem(signedRow: SignatureItem, { institution, user, now }: Context) {
  const item =
    signatureItemsOf(institution, user).find(({ ID }) => ID === Number(signedRow.ID)) ??
    refuse('签名记录不存在')
  if (item.QianMingZT === 2) refuse(`${item.QianMingTS}已签名`)
  const certificate = readCertificate(signedRow.ZhengShuID) ?? refuse('证书无效，请先办理证书')
  if (certificate.cn !== signedRow.QianMingZSID || !isHolder(user, certificate.cn))
    refuse('证书不属于当前用户')
  if (certificate.expires < now.getTime()) refuse('证书已过期')
  const isValid = certificate.publicKey
    ? isSignedBy(certificate, String(item.YuanWenSJ), signedRow.QianMingJG)
    : String(institutionProfileOf(user.hospitalId).parameters.河北CAapi签名) === '1'
  return isValid ? item : refuse('签名验证失败')
}

export default defineActions({
  'API_GongYongYW.svc': {
    GetYiDongQMList(
      { ID, QianMingZT, DangQianYe, Rows },
      { institution, user }
    ): SignatureListAnswer | SignatureItem[] {
      const items = signatureItemsOf(institution, user)
      if (ID !== undefined) return items.filter(item => item.ID === Number(ID))
      const matchingItems = items.filter(item => item.QianMingZT === Number(QianMingZT))
      return {
        QianMingShu: matchingItems.length,
        QianMingList: matchingItems
          .slice((DangQianYe - 1) * Rows, DangQianYe * Rows)
          .map(item => ({ ...item, YuanWenSJ: null }))
      }
    },

    /** Saves all signatures or none. */
    SaveYiDongQM(rows: SignatureItem[], context) {
      const { user, now } = context
      const items = rows.map(row => findVerifiedItem(row, context))
      for (const [position, { QianMingZSID, ZhengShuID, QianMingJG }] of rows.entries()) {
        const signerFields = {
          QianMingRID: user.staffNumber,
          QianMingRXM: user.name,
          QianMingSJ: serverDate(now)
        }
        Object.assign(items[position], { QianMingZT: 2, QianMingZSID, ZhengShuID, QianMingJG }, signerFields)
      }
    }
  }
})
