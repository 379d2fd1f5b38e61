import { sampleWenZhenCredential } from '../../config/sample'
import { timeText } from '../dates'
import type { Hospital } from '../hospital'
import { oncePer } from '../oncePer'
import type { OutsideService } from '../outside'
import { html, outsidePage, queryOf, refusedPage, tableOf } from '../outsidePage'
import { appointmentsOf } from '../world/clinic/appointments'

const tokensOf = oncePer((_: Hospital) => new Set<string>())

function grantToken(request: Request, hospital: Hospital) {
  const isApp = request.headers.get('authorization') === `Basic ${sampleWenZhenCredential}`
  if (!isApp || request.method !== 'POST' || queryOf(request).grant_type !== 'client_credentials')
    return Response.json({ error: 'unauthorized' }, { status: 401 })
  const access_token = crypto.randomUUID()
  tokensOf(hospital).add(access_token)
  return Response.json({ access_token, token_type: 'bearer', scope: 'read' })
}

/** The list of the doctor's inquiries, or one conversation. */
function site(request: Request, hospital: Hospital) {
  const { hospitalID, zhiGongGH, zhiGongXM, token = '', inquiry } = queryOf(request)
  if (!tokensOf(hospital).has(token)) return refusedPage('登录已失效，请重新打开')
  const doctor = hospital.world.person(`${hospitalID === '9999' ? '0001' : hospitalID}_${zhiGongGH}`)
  if (!doctor) return refusedPage('未找到该医生')
  const institution = hospital.world.institution(doctor.hospital)
  const all = appointmentsOf(institution, doctor, hospital.clock.now()).filter(one => one.messages.length)

  const shown = all.find(({ id }) => id === inquiry)
  if (shown) {
    const rows = shown.messages.map(({ time, byDoctor, isPicture, content }) => [
      `${timeText(time).slice(11, 16)} ${byDoctor ? doctor.name : shown.patient.name}`,
      isPicture ? '[图片]' : content
    ])
    return outsidePage(`${shown.patient.name}的咨询`, tableOf(['时间', '内容'], rows))
  }
  const { search } = new URL(request.url)
  const links = all.map(
    ({ id, patient }) =>
      html`<a href="${search}&inquiry=${id}">${patient.name} ${patient.complaint.diagnosis}</a>`
  )
  return outsidePage(`${zhiGongXM}的咨询问诊`, html`<nav>${links}</nav>`)
}

/** The online-inquiry service: its authorisation server and its site for doctors. */
const wenzhen: OutsideService = (request, hospital, path) =>
  (path.join('/') === 'authorization-server/oauth/token' ? grantToken : site)(request, hospital)

export default { wenzhen }
