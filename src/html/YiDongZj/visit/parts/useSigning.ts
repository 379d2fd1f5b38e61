import { clinicSettings, useClinicSettings } from '@/kit/clinic/clinicSettings'
import { useService } from '@/script/api'
import { getCurrentTime } from '@/script/dates'
import { asText } from '@/script/loose'
import { M_alert, M_confirm } from '@/script/messages'
import type { Fields, SaveForm } from '@/script/rows/visit'
import { yWQModule } from '@/script/yWQModule'
import { savingWhileOpen } from '@/shell/pendingInputs'
import { newId } from '@/shell/newId'
import { usePage } from '@/shell/page'
import { signingPages, type Signed } from '@/shell/signing/visitSigning'
import { signedContent } from './signedContent'

/** Signs a visit's form. Resolves with the signed form, or with nothing after a message that says why. */
export function useSigning() {
  const page = usePage()
  const { post } = useService()
  const { load } = useClinicSettings()

  /** Blocks the visit until the answer comes, so that nothing is edited. Never resolves if the visit is closed. */
  const waitFor = <T>(answer: Promise<T>) => savingWhileOpen(page, answer)
  const alertFailure = ({ message, status }: Signed) => void M_alert(`${asText(message)}(${status})`)

  async function offerPage(text: string, servicePage: number) {
    if (await M_confirm(text)) void yWQModule.openPage({ page: servicePage })
    return false
  }

  async function isReady() {
    if (!yWQModule.existsCert()) return offerPage('请先下载医生签名证书', signingPages.download)
    const info = await waitFor(yWQModule.getUserInfo())
    if (!info) return false
    if ('status' in info) return alertFailure(info)
    if (info.endTime < info.nowTime) return offerPage('医生签名证书已到期，请先更新', signingPages.renew)
    return info.existsStamp || offerPage('请先设置医生签名', signingPages.stamp)
  }

  /** The doctor's id at the e-signature service, which may have approved the doctor since the clinic was opened. */
  async function signerId() {
    const known = asText(clinicSettings().YiShengQMID)
    if (known) return known
    const settings = await waitFor(load())
    return settings && asText(settings.YiShengQMID)
  }

  async function register(form: SaveForm): Promise<Fields<'uniqueId'> | undefined> {
    const openId = await signerId()
    if (openId === undefined) return
    const { BingRenXM, NianLin, XingBie, JiuZhenKH } = form.YuYueJL
    const recipe = {
      urId: newId(),
      openId,
      patientName: BingRenXM,
      patientAge: NianLin,
      patientSex: XingBie,
      patientCard: JiuZhenKH,
      patientCardType: 'QT',
      recipeTime: getCurrentTime(),
      hashType: 'MD5',
      hashValue: JSON.stringify(signedContent(form))
    }
    return post('SynYWQRecipe', recipe, { progress: 'modal', isFormStep: true })
  }

  return async (form: SaveForm): Promise<SaveForm | undefined> => {
    const registered = (await isReady()) && (await register(form))
    if (!registered) return
    const uniqueId = asText(registered.uniqueId)
    const signed = await waitFor(yWQModule.signData({ uniqueIds: JSON.stringify([uniqueId]) }))
    if (signed?.status !== 0) return signed && alertFailure(signed)
    return { ...form, YiDongQMToken: uniqueId, YiDongQMJMToken: asText(signed.stampPic) }
  }
}
