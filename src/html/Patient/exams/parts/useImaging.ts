import { usePatient } from '@/kit/patientContext'
import { fillAddress, mayCarryIdentity, addressWithQuery } from '@/kit/windows/useWebWindow'
import { useService } from '@/script/api'
import { asText } from '@/script/serviceValue'
import { oneAtATime } from '@/script/oneAtATime'
import { valueByHospital, hospitalParameter } from '@/script/parameters'
import { failureMessageOf, type HttpFailure } from '@/script/outcome'
import type { ExamReport, ImagingSettings } from '@/script/rows/exams'
import { settings } from '@/script/settings'
import { alert } from '@/shell/dialogs'
import { request, type HttpRequest } from '@/shell/http'
import { mayAppBeInstalled, launchApp, NOT_INSTALLED_TEXT } from '@/shell/media/apps'
import { usePage } from '@/shell/page'
import { system } from '@/shell/system'
import { openWindow } from '@/shell/windows'
import {
  imagingAppAddress,
  parseObject,
  pollImages,
  findImageRoute,
  createSignedBody,
  type ImageRoute
} from './imaging'

interface ViewerAnswer {
  success: boolean
  data: string
  message: string
}

/** The body of an error answer may repeat the credentials, so it is never shown. */
const failureText = (failure: HttpFailure) =>
  JSON.stringify({ code: failure.code, msg: failureMessageOf(failure) })

/** Returns a function that opens a report's images, or undefined without images. Ignores taps while they open. */
export function useImaging(report?: ExamReport, reportHospitalId?: string) {
  const page = usePage()
  const patient = usePatient()
  const { ajaxPost } = useService()
  const imagingSettings = parseObject<ImagingSettings>(hospitalParameter('云影像地址'))
  const showError = page.whileOpen(
    (text?: string) => void alert({ title: '错误提示', text: text || '系统错误！' })
  )

  const openViewer = page.whileOpen((url = '') =>
    url ? openWindow({ page: 'html/Patient/JianChaYX_win', pageParam: { url } }) : showError()
  )

  async function requestWithProgress(requestOptions: HttpRequest) {
    page.showProgress({ canGoBack: true })
    const answer = await request({ ...requestOptions, timeout: 30 })
    page.hideProgress()
    return answer
  }

  /** The cloud service wraps its answer as the hospital does, but the content is JSON text. */
  const requestFromCloud = <T>(url: string, params: object, progress: true | 'false') =>
    new Promise<Partial<T> | undefined>(resolve => {
      const onSuccess = (content: unknown) => resolve(parseObject<T>(content))
      ajaxPost(url, params, undefined, onSuccess, undefined, progress, () => resolve(undefined))
    })

  async function openBySignature({ FangWenHao }: ExamReport) {
    const headers = { 'Content-Type': 'application/json;', Accept: 'N/A' }
    const body = createSignedBody(imagingSettings, FangWenHao, new Date())
    const answer = await requestWithProgress({ url: imagingSettings.url ?? '', headers, body })
    if (!answer.ok) return showError()
    const { success, data } = parseObject<ViewerAnswer>(parseObject<{ d: string }>(answer.text).d)
    return success ? openViewer(data) : showError(data)
  }

  async function openByToken(report: ExamReport) {
    const { tokenUrl = '', clientId = '', clientSecret = '' } = imagingSettings
    const form = { grant_type: 'client_credentials', client_id: clientId, client_secret: clientSecret }
    const answer = await requestWithProgress({ url: tokenUrl, form })
    if (!answer.ok) return showError(`获取token失败${failureText(answer)}`)
    const { access_token } = parseObject<{ access_token: string }>(answer.text)
    return access_token ? openWithToken(report, access_token) : showError('获取token失败')
  }

  async function openWithToken({ JianChaID }: ExamReport, accessToken: string) {
    const examParamName = valueByHospital({ '0003': 'accessionNumber' }, 'requestNo')
    const url = addressWithQuery(imagingSettings.pacsUrl!, {
      patientName: patient.病人姓名,
      [examParamName]: JianChaID
    })
    const answer = await requestWithProgress({ url, headers: { Authorization: `Bearer ${accessToken}` } })
    if (!answer.ok) return showError(`获取影像路径失败！${failureText(answer)}`)
    const { success, data, message } = parseObject<ViewerAnswer>(answer.text)
    return success ? openViewer(data) : showError(message)
  }

  function openByTemplate({ JianChaID }: ExamReport) {
    const valueByPlaceholder = {
      '[name]': patient.病人姓名,
      '[cardNo]': patient.Empi,
      '[hospOrderId]': JianChaID
    }
    openViewer(fillAddress(imagingSettings.url!, valueByPlaceholder))
  }

  async function openFromCloud({ JianChaID }: ExamReport) {
    const { zhunBeiDZ = '', yunYingXiangUrl = '', providerId, providerKey, hospitalId } = imagingSettings
    // The request carries the user's token, so it must be encrypted.
    if (![zhunBeiDZ, yunYingXiangUrl].every(mayCarryIdentity))
      return showError('云影像地址不是 https，无法打开，请联系信息科')
    const studyParams = { providerId, providerKey, accessNumber: JianChaID, hospitalId }
    const study = await requestFromCloud<{ studyPk: unknown[]; msg: string }>(zhunBeiDZ, studyParams, true)
    if (!study) return
    const studyPk = study.studyPk?.[0]
    if (studyPk === undefined) return showError(study.msg)

    const viewerParams = { providerId, providerKey, studyPk, hospitalId, urlType: 1 }
    const loadViewerAddress = async () =>
      (await requestFromCloud<{ mdUrl: string }>(yunYingXiangUrl, viewerParams, 'false'))?.mdUrl
    page.showProgress({ title: '下载影像中...', text: '请稍后', modal: false })
    await pollImages(page, loadViewerAddress, openViewer)
    page.hideProgress()
  }

  async function openInApp({ JianChaID }: ExamReport) {
    const failure = mayAppBeInstalled('RadMicroImage', 'com.eradinfo.eradmicroimage')
      ? await launchApp(imagingAppAddress(system.platform, asText(JianChaID)))
      : NOT_INSTALLED_TEXT
    if (!failure) return
    await page.untilInFront()
    if (failure === NOT_INSTALLED_TEXT) {
      const pageParam = { title: '请先安装微影医生', url: settings.imagingAppStoreAddresses[system.platform] }
      return openWindow({ page: 'html/GongYong/Url_win', pageParam })
    }
    alert({ title: '系统提示', text: `启动微影医生失败:${failure}` })
  }

  const openerByRoute: Record<ImageRoute, (report: ExamReport) => unknown> = {
    signed: openBySignature,
    token: openByToken,
    template: openByTemplate,
    report: ({ PacsUrl }) => openViewer(asText(PacsUrl)),
    cloud: openFromCloud,
    app: openInApp
  }
  const route =
    report && hospitalParameter('云影像地址')
      ? findImageRoute(imagingSettings, report, reportHospitalId)
      : undefined
  return route && oneAtATime(async () => openerByRoute[route](report!))
}
