import { createHash } from 'node:crypto'
import { sampleTemplateViewer } from '../../config/sample'
import { minuteText } from '../dates'
import { openEnvelope } from '../envelope'
import type { Hospital } from '../hospital'
import { oncePer } from '../oncePer'
import type { OutsideService } from '../outside'
import { html, outsidePage, queryOf, refusedPage } from '../outsidePage'
import { examsOf, reportedExams } from '../world/record/exams'
import { filmPath, imagingKeys } from '../world/record/imaging'
import { findEntry } from '../world/record/stay'

const findExam = ({ world }: Hospital, code: string, id: unknown) =>
  findEntry(world.institution(code), id, examsOf)

const filmAddress = (request: Request, { name }: Hospital, code: string, id: string) =>
  new URL(`/hospital/${name}/${filmPath(code, id)}`, request.url).href

function filmPage(exam: ReturnType<typeof findExam>) {
  if (!exam) return refusedPage('未找到影像')
  return outsidePage(
    exam.name,
    html`<p>${exam.patient.name} ${exam.patient.sex} ${exam.patient.age} · ${minuteText(exam.sent)}</p>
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

const film: OutsideService = (_, hospital, [code, id]) => filmPage(findExam(hospital, code, id))

/** The film viewer of the older record. */
const webImageView: OutsideService = (request, hospital) => {
  const { pAccno, pYqbm = '' } = queryOf(request)
  return filmPage(findExam(hospital, pYqbm, pAccno))
}

const filmDesk: OutsideService = () =>
  outsidePage('影像浏览', html`<p>请在影像系统中按患者姓名或检查号查找影像。</p>`)

/** A hospital's own page with a patient's exam reports. */
const reports: OutsideService = (request, hospital, [code, id]) => {
  const patient = hospital.world.institution(code).inpatient(id)
  if (!patient) return refusedPage('未找到该患者')
  const links = reportedExams(patient, hospital.clock.now()).map(
    exam =>
      html`<a href="${filmAddress(request, hospital, code, exam.id)}">${exam.name}：${exam.conclusion}</a>`
  )
  return outsidePage(`${patient.name}的检查报告`, html`<nav>${links}</nav>`)
}

const signed: OutsideService = async (request, hospital, [code]) => {
  const { date, funtype, source, sign, parms } = JSON.parse((await request.json()).input)
  const text = `date=${date}funtype=${funtype}source=${source}key=${imagingKeys.key}`
  const isSigned = sign === createHash('md5').update(text).digest('hex').toUpperCase()
  const exam = isSigned && findExam(hospital, code, parms.AccessionNo.slice(1))
  const data = exam ? filmAddress(request, hospital, code, exam.id) : isSigned ? '未找到影像' : '签名错误'
  return Response.json({ d: JSON.stringify({ success: !!exam, data }) })
}

const tokensOf = oncePer((_: Hospital) => new Set<string>())

async function issueToken(request: Request, hospital: Hospital) {
  const { grant_type, client_id, client_secret } = Object.fromEntries(await request.formData())
  const isKnown = client_id === imagingKeys.clientId && client_secret === imagingKeys.clientSecret
  if (grant_type !== 'client_credentials' || !isKnown)
    return Response.json({ error: 'invalid_client' }, { status: 401 })
  const access_token = crypto.randomUUID()
  tokensOf(hospital).add(`Bearer ${access_token}`)
  return Response.json({ access_token })
}

/** Each token is valid for one request. */
const MicroImg: OutsideService = (request, hospital, [name, code]) => {
  if (name === 'token') return issueToken(request, hospital)
  if (!tokensOf(hospital).delete(request.headers.get('authorization') ?? ''))
    return new Response('', { status: 401 })
  const query = queryOf(request)
  const exam = findExam(hospital, code, query[code === '0003' ? 'accessionNumber' : 'requestNo'])
  if (!exam || exam.patient.name !== query.patientName)
    return Response.json({ success: false, message: '未找到影像' })
  return Response.json({ success: true, data: filmAddress(request, hospital, code, exam.id) })
}

/** An empty card number is accepted, because reports that are opened from a notice have none. */
const templateViewer: OutsideService = (request, hospital, [code]) => {
  const { name, cardNo, hospOrderId } = queryOf(request)
  const exam = findExam(hospital, code, hospOrderId)
  const isOwn = exam && exam.patient.name === name && [exam.patient.empi, ''].includes(cardNo!)
  return filmPage(isOwn ? exam : undefined)
}

/** How often the app has polled each study. The second poll finds it ready. */
const pollsOf = oncePer((_: Hospital) => new Map<string, number>())

const cloudImages: OutsideService = async (request, hospital, [step]) => {
  const { params } = openEnvelope(await request.json(), hospital)
  const { providerId, providerKey, hospitalId, accessNumber, studyPk } = params
  const reply = (content: object) => Response.json({ ResultCode: 0, RespContent: JSON.stringify(content) })
  if (providerId !== imagingKeys.providerId || providerKey !== imagingKeys.providerKey)
    return reply({ msg: '认证失败' })
  const exam = findExam(hospital, hospitalId, step === 'prepare' ? accessNumber : studyPk)
  if (!exam) return reply({ msg: '未找到影像' })
  const polls = step === 'prepare' ? 0 : (pollsOf(hospital).get(exam.id) ?? 0) + 1
  pollsOf(hospital).set(exam.id, polls)
  if (!polls) return reply({ studyPk: [exam.id] })
  return reply(polls < 2 ? {} : { mdUrl: filmAddress(request, hospital, hospitalId, exam.id) })
}

const store: OutsideService = (_, __, [system]) =>
  outsidePage('微影医生', html`<p>查看医学影像的应用（${system === 'ios' ? 'iOS' : 'Android'} 版）。</p>`)

export default {
  film,
  'WebImageView.aspx': webImageView,
  'film-desk': filmDesk,
  reports,
  'signed-imaging': signed,
  MicroImg,
  [sampleTemplateViewer]: templateViewer,
  'cloud-images': cloudImages,
  store
}
