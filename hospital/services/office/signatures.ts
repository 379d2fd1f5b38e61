import type { SignatureItem, SignaturePage } from '../../../src/script/rows/signatures'
import { serverDate } from '../../dates'
import { profileOf } from '../../institutions'
import { defineActions, refuse, type Context } from '../../service'
import { isHolder, isSignedBy, readCertificate } from '../../world/office/certificates'
import { signatureItemsOf } from '../../world/office/signatures'

/** The item that a row signs, if its signature is valid. */
function verified(signed: SignatureItem, { institution, user, now }: Context) {
  const item =
    signatureItemsOf(institution, user).find(({ ID }) => ID === Number(signed.ID)) ?? refuse('签名记录不存在')
  if (item.QianMingZT === 2) refuse(`${item.QianMingTS}已签名`)
  const certificate = readCertificate(signed.ZhengShuID) ?? refuse('证书无效，请先办理证书')
  if (certificate.cn !== signed.QianMingZSID || !isHolder(user, certificate.cn)) refuse('证书不属于当前用户')
  if (certificate.expires < now.getTime()) refuse('证书已过期')
  const isValid = certificate.publicKey
    ? isSignedBy(certificate, String(item.YuanWenSJ), signed.QianMingJG)
    : String(profileOf(user.hospital).parameters.河北CAapi签名) === '1'
  return isValid ? item : refuse('签名验证失败')
}

export default defineActions({
  'API_GongYongYW.svc': {
    GetYiDongQMList(
      { ID, QianMingZT, DangQianYe, Rows },
      { institution, user }
    ): SignaturePage | SignatureItem[] {
      const items = signatureItemsOf(institution, user)
      if (ID !== undefined) return items.filter(item => item.ID === Number(ID))
      const found = items.filter(item => item.QianMingZT === Number(QianMingZT))
      return {
        QianMingShu: found.length,
        QianMingList: found.slice((DangQianYe - 1) * Rows, DangQianYe * Rows)
      }
    },

    /** Saves all signatures or none. */
    SaveYiDongQM(rows: SignatureItem[], context) {
      const { user, now } = context
      const items = rows.map(row => verified(row, context))
      for (const [position, { QianMingZSID, ZhengShuID, QianMingJG }] of rows.entries()) {
        const signer = { QianMingRID: user.number, QianMingRXM: user.name, QianMingSJ: serverDate(now) }
        Object.assign(items[position], { QianMingZT: 2, QianMingZSID, ZhengShuID, QianMingJG }, signer)
      }
    }
  }
})
