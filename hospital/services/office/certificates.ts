import type { CertificateDetails, ServerCertificate } from '../../../src/script/rows/signatures'
import { timeText } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import {
  authorityName,
  isHolder,
  issueCertificate,
  createCertificateName,
  readCertificate
} from '../../world/office/certificates'
import { settingsOf } from '../../world/settings'

function issueServerCertificate(commonName: string, { user, now }: Context): ServerCertificate {
  const { cert } = issueCertificate(commonName, now)
  Object.assign(settingsOf(user), { YongHuZSID: commonName, YongHuZS: cert })
  return { certSubjectId: commonName, signCertBase64: cert }
}

const verifyCommonName = (commonName: string, { user }: Context) =>
  isHolder(user, commonName) ? commonName : refuse('未查到证书')
const ensureServerCertificateText = (commonName: string, context: Context): string =>
  settingsOf(context.user).YongHuZSID === verifyCommonName(commonName, context)
    ? settingsOf(context.user).YongHuZS
    : issueServerCertificate(commonName, context).signCertBase64

/** Certificates that the authority holds for their owners. */
export default defineActions({
  'API_GongYongYW.svc': {
    AddHBCACert({ userName, userCode }, context) {
      const { user } = context
      if (userName !== user.name || userCode !== user.identity) refuse('身份信息核验未通过')
      return issueServerCertificate(createCertificateName(user), context)
    },
    DownloadHBCACert: ({ certSubjectId }, context) => ({
      signCertBase64: ensureServerCertificateText(certSubjectId, context)
    }),
    DelayHBCACert: ({ certSubjectId }, context) =>
      issueServerCertificate(verifyCommonName(certSubjectId, context), context),

    GetMyCA({ certSubjectId }, context): CertificateDetails {
      const { cn, expires } =
        readCertificate(ensureServerCertificateText(certSubjectId, context)) ?? refuse('未查到证书')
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
