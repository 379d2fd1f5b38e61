import { sampleWenZhenCredential } from '../../config/sample'
import { timeText } from '../dates'
import type { Hospital } from '../hospital'
import { memoize } from '../memoize'
import type { ExternalService } from '../outside'
import { html, createExternalPage, queryOf, createRefusalPage, createTable } from '../outsidePage'
import { appointmentsOf } from '../world/clinic/appointments'

const inquiryTokensOf = memoize((_: Hospital) => new Set<string>())

function grantToken(request: Request, hospital: Hospital) {
  const isApp = request.headers.get('authorization') === `Basic ${sampleWenZhenCredential}`
  if (!isApp || request.method !== 'POST' || queryOf(request).grant_type !== 'client_credentials')
    return Response.json({ error: 'unauthorized' }, { status: 401 })
  const access_token = crypto.randomUUID()
  inquiryTokensOf(hospital).add(access_token)
  return Response.json({ access_token, token_type: 'bearer', scope: 'read' })
}

/** The list of the doctor's inquiries, or one conversation. */
function serveInquiries(request: Request, hospital: Hospital) {
  const { hospitalID, zhiGongGH, zhiGongXM, token = '', inquiry: inquiryId } = queryOf(request)
  if (!inquiryTokensOf(hospital).has(token)) return createRefusalPage('登录已失效，请重新打开')
  const doctor = hospital.world.findPerson(`${hospitalID === '9999' ? '0001' : hospitalID}_${zhiGongGH}`)
  if (!doctor) return createRefusalPage('未找到该医生')
  const institution = hospital.world.institution(doctor.hospitalId)
  const inquiries = appointmentsOf(institution, doctor, hospital.clock.now()).filter(
    one => one.messages.length
  )

  const chosenInquiry = inquiries.find(({ id }) => id === inquiryId)
  if (chosenInquiry) {
    const rows = chosenInquiry.messages.map(({ time, isFromDoctor, isPicture, content }) => [
      `${timeText(time).slice(11, 16)} ${isFromDoctor ? doctor.name : chosenInquiry.patient.name}`,
      isPicture ? '[图片]' : content
    ])
    return createExternalPage(`${chosenInquiry.patient.name}的咨询`, createTable(['时间', '内容'], rows))
  }
  const { search } = new URL(request.url)
  const links = inquiries.map(
    ({ id, patient }) =>
      html`<a href="${search}&inquiry=${id}">${patient.name} ${patient.outpatientCase.diagnosis}</a>`
  )
  return createExternalPage(`${zhiGongXM}的咨询问诊`, html`<nav>${links}</nav>`)
}

/** The online-inquiry service: its authorisation server and its site for doctors. */
const answerInquirySite: ExternalService = (request, hospital, pathSegments) =>
  (pathSegments.join('/') === 'authorization-server/oauth/token' ? grantToken : serveInquiries)(
    request,
    hospital
  )

export default { wenzhen: answerInquirySite }
