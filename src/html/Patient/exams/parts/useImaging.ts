import { usePatient } from '@/kit/patientContext'
import { filledAddress, isConfidential, webAddress } from '@/kit/windows/webWindow'
import { useService } from '@/script/api'
import { asText } from '@/script/loose'
import { oneAtATime } from '@/script/oneAtATime'
import { byHospital, parameter } from '@/script/parameters'
import { messageOf, type Failure } from '@/script/outcome'
import type { ExamReport, ImagingSettings } from '@/script/rows/exams'
import { settings } from '@/script/settings'
import { alert } from '@/shell/dialogs'
import { request, type HttpRequest } from '@/shell/http'
import { isAppInstalled, launchApp, NOT_INSTALLED } from '@/shell/media/apps'
import { usePage } from '@/shell/page'
import { system } from '@/shell/system'
import { openWindow } from '@/shell/windows'
import { appAddress, membersOf, pollImages, routeOf, signedBody, type Route } from './imaging'

interface ViewerAnswer {
  success: boolean
  data: string
  message: string
}

/** The body of an error answer may repeat the credentials, so it is never shown. */
const reasonOf = (failure: Failure) => JSON.stringify({ code: failure.code, msg: messageOf(failure) })

/** Returns a function that opens a report's images, or undefined without images. Ignores taps while they open. */
export function useImaging(report?: ExamReport, hid?: string) {
  const page = usePage()
  const patient = usePatient()
  const { ajaxPost } = useService()
  const imaging = membersOf<ImagingSettings>(parameter('云影像地址'))
  const showError = page.guard(
    (text?: string) => void alert({ title: '错误提示', text: text || '系统错误！' })
  )

  const openViewer = page.guard((url = '') =>
    url ? openWindow({ page: 'html/Patient/JianChaYX_win', pageParam: { url } }) : showError()
  )

  async function askOutside(asked: HttpRequest) {
    page.showProgress({ mayLeave: true })
    const answer = await request({ ...asked, timeout: 30 })
    page.hideProgress()
    return answer
  }

  /** The cloud service wraps its answer as the hospital does, but the content is JSON text. */
  const askCloud = <T>(url: string, params: object, isProgress: true | 'false') =>
    new Promise<Partial<T> | undefined>(resolve => {
      const success = (content: unknown) => resolve(membersOf<T>(content))
      ajaxPost(url, params, undefined, success, undefined, isProgress, () => resolve(undefined))
    })

  async function signed({ FangWenHao }: ExamReport) {
    const headers = { 'Content-Type': 'application/json;', Accept: 'N/A' }
    const body = signedBody(imaging, FangWenHao, new Date())
    const answer = await askOutside({ url: imaging.url ?? '', headers, body })
    if (!answer.ok) return showError()
    const { success, data } = membersOf<ViewerAnswer>(membersOf<{ d: string }>(answer.text).d)
    return success ? openViewer(data) : showError(data)
  }

  async function token(report: ExamReport) {
    const { tokenUrl = '', clientId = '', clientSecret = '' } = imaging
    const form = { grant_type: 'client_credentials', client_id: clientId, client_secret: clientSecret }
    const answer = await askOutside({ url: tokenUrl, form })
    if (!answer.ok) return showError(`获取token失败${reasonOf(answer)}`)
    const { access_token } = membersOf<{ access_token: string }>(answer.text)
    return access_token ? getPacsUrl(report, access_token) : showError('获取token失败')
  }

  async function getPacsUrl({ JianChaID }: ExamReport, accessToken: string) {
    const examKey = byHospital({ '0003': 'accessionNumber' }, 'requestNo')
    const url = webAddress(imaging.pacsUrl!, { patientName: patient.病人姓名, [examKey]: JianChaID })
    const answer = await askOutside({ url, headers: { Authorization: `Bearer ${accessToken}` } })
    if (!answer.ok) return showError(`获取影像路径失败！${reasonOf(answer)}`)
    const { success, data, message } = membersOf<ViewerAnswer>(answer.text)
    return success ? openViewer(data) : showError(message)
  }

  function template({ JianChaID }: ExamReport) {
    const values = { '[name]': patient.病人姓名, '[cardNo]': patient.Empi, '[hospOrderId]': JianChaID }
    openViewer(filledAddress(imaging.url!, values))
  }

  async function getOrvalnetStudyInfo({ JianChaID: accessNumber }: ExamReport) {
    const { zhunBeiDZ = '', yunYingXiangUrl = '', providerId, providerKey, hospitalId } = imaging
    // The request carries the user's token, so it must be encrypted.
    if (![zhunBeiDZ, yunYingXiangUrl].every(isConfidential))
      return showError('云影像地址不是 https，无法打开，请联系信息科')
    const order = { providerId, providerKey, accessNumber, hospitalId }
    const study = await askCloud<{ studyPk: unknown[]; msg: string }>(zhunBeiDZ, order, true)
    if (!study) return
    const studyPk = study.studyPk?.[0]
    if (studyPk === undefined) return showError(study.msg)

    const question = { providerId, providerKey, studyPk, hospitalId, urlType: 1 }
    const getImgCenterReult = async () =>
      (await askCloud<{ mdUrl: string }>(yunYingXiangUrl, question, 'false'))?.mdUrl
    page.showProgress({ title: '下载影像中...', text: '请稍后', modal: false })
    await pollImages(page, getImgCenterReult, openViewer)
    page.hideProgress()
  }

  async function app({ JianChaID }: ExamReport) {
    const failure = isAppInstalled('RadMicroImage', 'com.eradinfo.eradmicroimage')
      ? await launchApp(appAddress(system.kind, asText(JianChaID)))
      : NOT_INSTALLED
    if (!failure) return
    await page.inFront()
    if (failure === NOT_INSTALLED) {
      const pageParam = { title: '请先安装微影医生', url: settings.imagingAppStore[system.kind] }
      return openWindow({ page: 'html/GongYong/Url_win', pageParam })
    }
    alert({ title: '系统提示', text: `启动微影医生失败:${failure}` })
  }

  const routes: Record<Route, (report: ExamReport) => unknown> = {
    signed,
    token,
    template,
    report: ({ PacsUrl }) => openViewer(asText(PacsUrl)),
    cloud: getOrvalnetStudyInfo,
    app
  }
  const route = report && parameter('云影像地址') ? routeOf(imaging, report, hid) : undefined
  return route && oneAtATime(async () => routes[route](report!))
}
