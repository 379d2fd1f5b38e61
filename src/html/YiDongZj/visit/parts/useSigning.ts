import { clinicSettings, useClinicSettings } from '@/kit/clinic/clinicSettings'
import { useService } from '@/script/api'
import { getCurrentTime } from '@/script/dates'
import { asText } from '@/script/serviceValue'
import { M_alert, M_confirm } from '@/script/messages'
import type { OptionalFields, VisitSaveForm } from '@/script/rows/visit'
import { yWQModule } from '@/script/yWQModule'
import { trackSaveWhileOpen } from '@/shell/pendingInputs'
import { newId } from '@/shell/newId'
import { usePage } from '@/shell/page'
import { signingPageNumbers, type SigningResult } from '@/shell/signing/visitSigning'
import { signedContentOf } from './signedContent'

/** Signs a visit's form. Resolves with the signed form, or with nothing after a message that says why. */
export function useSigning() {
  const page = usePage()
  const { post } = useService()
  const { load: loadSettings } = useClinicSettings()

  /** Blocks the visit until the answer comes, so that nothing is edited. Never resolves if the visit is closed. */
  const waitFor = <T>(answer: Promise<T>) => trackSaveWhileOpen(page, answer)
  const alertFailure = ({ message, status }: SigningResult) => void M_alert(`${asText(message)}(${status})`)

  async function offerPage(text: string, pageNumber: number) {
    if (await M_confirm(text)) void yWQModule.openPage({ page: pageNumber })
    return false
  }

  async function ensureSignerReady() {
    if (!yWQModule.existsCert()) return offerPage('请先下载医生签名证书', signingPageNumbers.download)
    const signerInfo = await waitFor(yWQModule.getUserInfo())
    if (!signerInfo) return false
    if ('status' in signerInfo) return alertFailure(signerInfo)
    if (signerInfo.endTime < signerInfo.nowTime)
      return offerPage('医生签名证书已到期，请先更新', signingPageNumbers.renew)
    return signerInfo.existsStamp || offerPage('请先设置医生签名', signingPageNumbers.stamp)
  }

  /** The doctor's id at the e-signature service, which may have approved the doctor since the clinic was opened. */
  async function loadSignerId() {
    const knownId = asText(clinicSettings().YiShengQMID)
    if (knownId) return knownId
    const settings = await waitFor(loadSettings())
    return settings && asText(settings.YiShengQMID)
  }

  async function submitForSigning(form: VisitSaveForm): Promise<OptionalFields<'uniqueId'> | undefined> {
    const openId = await loadSignerId()
    if (openId === undefined) return
    const { BingRenXM, NianLin, XingBie, JiuZhenKH } = form.YuYueJL
    const requestParams = {
      urId: newId(),
      openId,
      patientName: BingRenXM,
      patientAge: NianLin,
      patientSex: XingBie,
      patientCard: JiuZhenKH,
      patientCardType: 'QT',
      recipeTime: getCurrentTime(),
      hashType: 'MD5',
      hashValue: JSON.stringify(signedContentOf(form))
    }
    return post('SynYWQRecipe', requestParams, { progress: 'modal', isFormStep: true })
  }

  return async (form: VisitSaveForm): Promise<VisitSaveForm | undefined> => {
    const signingRequest = (await ensureSignerReady()) && (await submitForSigning(form))
    if (!signingRequest) return
    const uniqueId = asText(signingRequest.uniqueId)
    const signature = await waitFor(yWQModule.signData({ uniqueIds: JSON.stringify([uniqueId]) }))
    if (signature?.status !== 0) return signature && alertFailure(signature)
    return { ...form, YiDongQMToken: uniqueId, YiDongQMJMToken: asText(signature.stampPic) }
  }
}
