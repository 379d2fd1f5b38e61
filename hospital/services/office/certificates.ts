import type { CertificateDetails, HeldCertificate } from '../../../src/script/rows/signatures'
import { timeText } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import { authorityName, isHolder, issue, newName, readCertificate } from '../../world/office/certificates'
import { settingsOf } from '../../world/settings'

function issueHeld(cn: string, { user, now }: Context): HeldCertificate {
  const { cert } = issue(cn, now)
  Object.assign(settingsOf(user), { YongHuZSID: cn, YongHuZS: cert })
  return { certSubjectId: cn, signCertBase64: cert }
}

const verifiedName = (cn: string, { user }: Context) => (isHolder(user, cn) ? cn : refuse('未查到证书'))
const heldText = (cn: string, context: Context): string =>
  settingsOf(context.user).YongHuZSID === verifiedName(cn, context)
    ? settingsOf(context.user).YongHuZS
    : issueHeld(cn, context).signCertBase64

/** Certificates that the authority holds for their owners. */
export default defineActions({
  'API_GongYongYW.svc': {
    AddHBCACert({ userName, userCode }, context) {
      const { user } = context
      if (userName !== user.name || userCode !== user.identity) refuse('身份信息核验未通过')
      return issueHeld(newName(user), context)
    },
    DownloadHBCACert: ({ certSubjectId }, context) => ({ signCertBase64: heldText(certSubjectId, context) }),
    DelayHBCACert: ({ certSubjectId }, context) => issueHeld(verifiedName(certSubjectId, context), context),

    GetMyCA({ certSubjectId }, context): CertificateDetails {
      const { cn, expires } = readCertificate(heldText(certSubjectId, context)) ?? refuse('未查到证书')
      const { name, identity } = context.user
      return {
        XingMing: name,
        IDCard: identity,
        WeiYiXiang: cn,
        ZhengShuJG: authorityName,
        GuoQiSJ: timeText(new Date(expires))
      }
    }
  }
})
