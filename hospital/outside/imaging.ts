import { createHash } from 'node:crypto'
import { sampleTemplateViewerHost } from '../../config/sample'
import { minuteText } from '../dates'
import { verifyEnvelope } from '../envelope'
import type { Hospital } from '../hospital'
import { memoize } from '../memoize'
import type { ExternalService } from '../outside'
import { html, createExternalPage, queryOf, createRefusalPage } from '../outsidePage'
import { examsOf, reportedExamsOf } from '../world/record/exams'
import { examImagePath, imagingCredentials } from '../world/record/imaging'
import { findRecordEntry } from '../world/record/stay'

const findExam = ({ world }: Hospital, hospitalId: string, id: unknown) =>
  findRecordEntry(world.institution(hospitalId), id, examsOf)

const examImageAddressOf = (request: Request, { name }: Hospital, hospitalId: string, examId: string) =>
  new URL(`/hospital/${name}/${examImagePath(hospitalId, examId)}`, request.url).href

function createExamImagePage(exam: ReturnType<typeof findExam>) {
  if (!exam) return createRefusalPage('未找到影像')
  return createExternalPage(
    exam.name,
    html`<p>${exam.patient.name} ${exam.patient.sex} ${exam.patient.age} · ${minuteText(exam.sentAt)}</p>
      <svg viewBox="0 0 100 100" style="background: #000" role="img" aria-label="示意图">
        <ellipse cx="50" cy="50" rx="42" ry="31" fill="#777" stroke="#ccc" />
        <ellipse cx="31" cy="50" rx="15" ry="22" fill="#181818" />
        <ellipse cx="69" cy="50" rx="15" ry="22" fill="#181818" />
        <circle cx="54" cy="43" r="12" fill="#aaa" />
        <circle cx="50" cy="68" r="5" fill="#eee" />
        <text x="3" y="96" fill="#999" font-size="4">示意图，并非该患者的影像</text>
      </svg>`
  )
}

const serveExamImage: ExternalService = (_, hospital, [hospitalId, examId]) =>
  createExamImagePage(findExam(hospital, hospitalId, examId))

/** The film viewer of the older record. */
const serveWebImageView: ExternalService = (request, hospital) => {
  const { pAccno, pYqbm = '' } = queryOf(request)
  return createExamImagePage(findExam(hospital, pYqbm, pAccno))
}

const serveImageSearchPage: ExternalService = () =>
  createExternalPage('影像浏览', html`<p>请在影像系统中按患者姓名或检查号查找影像。</p>`)

/** A hospital's own page with a patient's exam reports. */
const serveExamReports: ExternalService = (request, hospital, [hospitalId, stayId]) => {
  const patient = hospital.world.institution(hospitalId).findPatient(stayId)
  if (!patient) return createRefusalPage('未找到该患者')
  const links = reportedExamsOf(patient, hospital.clock.now()).map(
    exam =>
      html`<a href="${examImageAddressOf(request, hospital, hospitalId, exam.id)}"
        >${exam.name}：${exam.conclusion}</a
      >`
  )
  return createExternalPage(`${patient.name}的检查报告`, html`<nav>${links}</nav>`)
}

const answerSignedImageRequest: ExternalService = async (request, hospital, [hospitalId]) => {
  const { date, funtype, source, sign, parms } = JSON.parse((await request.json()).input)
  const signedText = `date=${date}funtype=${funtype}source=${source}key=${imagingCredentials.key}`
  const isSigned = sign === createHash('md5').update(signedText).digest('hex').toUpperCase()
  const exam = isSigned && findExam(hospital, hospitalId, parms.AccessionNo.slice(1))
  const addressOrError = exam
    ? examImageAddressOf(request, hospital, hospitalId, exam.id)
    : isSigned
      ? '未找到影像'
      : '签名错误'
  return Response.json({ d: JSON.stringify({ success: !!exam, data: addressOrError }) })
}

const imagingAuthorizationsOf = memoize((_: Hospital) => new Set<string>())

async function issueToken(request: Request, hospital: Hospital) {
  const { grant_type, client_id, client_secret } = Object.fromEntries(await request.formData())
  const isKnownClient =
    client_id === imagingCredentials.clientId && client_secret === imagingCredentials.clientSecret
  if (grant_type !== 'client_credentials' || !isKnownClient)
    return Response.json({ error: 'invalid_client' }, { status: 401 })
  const access_token = crypto.randomUUID()
  imagingAuthorizationsOf(hospital).add(`Bearer ${access_token}`)
  return Response.json({ access_token })
}

/** Each token is valid for one request. */
const answerMicroImg: ExternalService = (request, hospital, [requestName, hospitalId]) => {
  if (requestName === 'token') return issueToken(request, hospital)
  if (!imagingAuthorizationsOf(hospital).delete(request.headers.get('authorization') ?? ''))
    return new Response('', { status: 401 })
  const query = queryOf(request)
  const exam = findExam(hospital, hospitalId, query[hospitalId === '0003' ? 'accessionNumber' : 'requestNo'])
  if (!exam || exam.patient.name !== query.patientName)
    return Response.json({ success: false, message: '未找到影像' })
  return Response.json({ success: true, data: examImageAddressOf(request, hospital, hospitalId, exam.id) })
}

/** An empty card number is accepted, because reports that are opened from a notice have none. */
const serveTemplateAddressImage: ExternalService = (request, hospital, [hospitalId]) => {
  const { name, cardNo, hospOrderId } = queryOf(request)
  const exam = findExam(hospital, hospitalId, hospOrderId)
  const matchesPatient = exam && exam.patient.name === name && [exam.patient.empi, ''].includes(cardNo!)
  return createExamImagePage(matchesPatient ? exam : undefined)
}

/** How often the app has polled each study. The second poll finds it ready. */
const pollCountsOf = memoize((_: Hospital) => new Map<string, number>())

const answerCloudImages: ExternalService = async (request, hospital, [requestName]) => {
  const { params } = verifyEnvelope(await request.json(), hospital)
  const { providerId, providerKey, hospitalId, accessNumber, studyPk } = params
  const createReply = (content: object) =>
    Response.json({ ResultCode: 0, RespContent: JSON.stringify(content) })
  if (providerId !== imagingCredentials.providerId || providerKey !== imagingCredentials.providerKey)
    return createReply({ msg: '认证失败' })
  const exam = findExam(hospital, hospitalId, requestName === 'prepare' ? accessNumber : studyPk)
  if (!exam) return createReply({ msg: '未找到影像' })
  const pollCount = requestName === 'prepare' ? 0 : (pollCountsOf(hospital).get(exam.id) ?? 0) + 1
  pollCountsOf(hospital).set(exam.id, pollCount)
  if (!pollCount) return createReply({ studyPk: [exam.id] })
  return createReply(
    pollCount < 2 ? {} : { mdUrl: examImageAddressOf(request, hospital, hospitalId, exam.id) }
  )
}

const serveAppStore: ExternalService = (_, __, [systemName]) =>
  createExternalPage(
    '微影医生',
    html`<p>查看医学影像的应用（${systemName === 'ios' ? 'iOS' : 'Android'} 版）。</p>`
  )

export default {
  film: serveExamImage,
  'WebImageView.aspx': serveWebImageView,
  'film-desk': serveImageSearchPage,
  reports: serveExamReports,
  'signed-imaging': answerSignedImageRequest,
  MicroImg: answerMicroImg,
  [sampleTemplateViewerHost]: serveTemplateAddressImage,
  'cloud-images': answerCloudImages,
  store: serveAppStore
}
