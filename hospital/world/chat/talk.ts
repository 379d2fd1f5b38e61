import type { Target } from '../../../src/shell/chatTypes'
import { accounts } from '../../accounts'
import { addDays, dayText } from '../../dates'
import { oncePer } from '../../oncePer'
import type { Inpatient } from '../inpatient'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { Chat, inDiscussion } from './chat'
import type { Application, Consultation, PlainRequest } from './consultations'

/** The chats and consultations of a hospital. Its sample accounts on the wards have some from the start. */
export const talkOf = oncePer((institution: Institution) => {
  const talk = { chat: new Chat(), consultations: [] as Consultation[], requests: [] as PlainRequest[] }
  const doctors = institution.staff.filter(
    ({ phone, category, department }) =>
      category === '医生' && department.ward && accounts.some(account => account.phone === phone)
  )
  // The samples are created in order of time, across all doctors.
  const events = doctors.flatMap((doctor, turn) => sampleEventsOf(institution, doctor, turn, talk))
  for (const [hoursAgo, create] of events.sort(([a], [b]) => b - a))
    create(addDays(institution.began, -hoursAgo / 24))
  return talk
})

interface Talk {
  chat: Chat
  consultations: Consultation[]
  requests: PlainRequest[]
}
type SampleEvent = [hoursAgo: number, create: (time: Date) => void]

const applicationFor = (patient: Inpatient, YaoQiuMD: string, time: Date): Application => ({
  BingRenXM: patient.name,
  BingRenXB: patient.sex,
  BingRenNL: patient.age,
  BingRenCH: patient.bed,
  BingRenBAH: patient.recordNumber,
  BingRenRYRQ: dayText(patient.admitted),
  BingRenZYID: patient.id,
  BingQingZY: `因“${patient.complaint}”入院。${patient.course[0]?.text ?? ''}`,
  LinChuangZD: patient.problems.map(({ illness }) => illness).join('，'),
  YaoQiuMD,
  HuiZhenYQRQ: dayText(time)
})

function sampleEventsOf(institution: Institution, me: Staff, turn: number, talk: Talk): SampleEvent[] {
  const { chat, consultations, requests } = talk
  const doctorsOf = (name: string) =>
    institution.staff.filter(
      person =>
        person.department.name === name && person.category === '医生' && person.userId && person !== me
    )
  const patientOf = ({ department }: Staff, nth: number) => {
    const patients = institution.inpatients.filter(
      patient => patient.department === department && patient.admitted < addDays(institution.began, -4)
    )
    return patients[(turn * 3 + nth) % patients.length]
  }
  const [resident, nephrologist, diabetologist] = [me.department.name, '肾内科', '内分泌科'].map(name =>
    doctorsOf(name).at(-1)
  )
  if (!resident || !nephrologist || !diabetologist) return []
  const [ownPatient, secondPatient, otherPatient] = [
    patientOf(me, 0),
    patientOf(me, 1),
    patientOf(nephrologist, 0)
  ]
  if (!ownPatient || !secondPatient || !otherPatient) return []

  const to = (partner: Staff): Target => ({ conversationType: 'PRIVATE', targetId: partner.id })
  function write(from: Staff, target: Target, objectName: string, content: object, time: Date, card = {}) {
    const userName =
      chat.discussions.get(target.targetId)?.name ??
      institution.staff.find(({ id }) => id === target.targetId)!.name
    const extra = JSON.stringify({ ...card, userName, sendName: from.name })
    chat.post(from.id, target, { objectName, content: { ...content, extra } }, time)
    chat.thread(from.id, target).unread = 0
  }
  const textMessage = (hoursAgo: number, from: Staff, target: () => Target, text: string): SampleEvent => [
    hoursAgo,
    time => write(from, target(), 'RC:TxtMsg', { text }, time)
  ]
  const sharedCase = (hoursAgo: number, from: Staff, patient: Inpatient, days: number): SampleEvent => [
    hoursAgo,
    time => {
      const content = {
        title: `患者${patient.name}的病历`,
        description: `有效时间:${days}天内`,
        imageUrl: ''
      }
      const ids = { bingRenID: patient.id, yingErID: '0', bingRenXM: patient.name, ChuangHao: patient.bed }
      const card = { type: '病历', ...ids, youXiaoRQ: dayText(addDays(time, days)), yueDuRID: me.id }
      write(from, to(me), 'RC:ImgTextMsg', content, time, card)
    }
  ]

  function consultation(
    hoursAgo: number,
    people: Staff[],
    patient: Inpatient,
    purpose: string,
    texts: string[],
    state = 0
  ) {
    const [creator, ...invited] = people
    let discussion = ''
    function begin(time: Date) {
      const id = String(consultations.length + 1)
      const application = applicationFor(patient, purpose, time)
      const opinions = new Map(
        people.map((person, at) => [
          person,
          texts[at] ? { text: texts[at], time: addDays(time, 0.04) } : undefined
        ])
      )
      if (invited.length > 1) {
        const name = `${[...invited, creator].map(person => person.name).join('、')}等${people.length}人`
        discussion = chat.create(
          creator.id,
          name,
          invited.map(person => person.id),
          time
        )
        const content = {
          title: `患者${patient.name}的会诊申请单`,
          description: `临床诊断:${application.LinChuangZD}`,
          imageUrl: ''
        }
        write(creator, inDiscussion(discussion), 'RC:ImgTextMsg', content, time, {
          huizhenID: id,
          type: '会诊'
        })
      }
      consultations.push({ id, creator, time, application, discussion, state, opinions })
    }
    return { event: [hoursAgo, begin] satisfies SampleEvent, group: () => inDiscussion(discussion) }
  }
  const request = (
    hoursAgo: number,
    creator: Staff,
    invited: Staff,
    patient: Inpatient,
    purpose: string
  ): SampleEvent => [
    hoursAgo,
    time => {
      const application = applicationFor(patient, purpose, time)
      const receiver = hoursAgo > 24 ? invited : undefined
      const id = String(requests.length + 1)
      requests.push({ id, creator, time, application, invited: [invited], receiver })
    }
  ]

  const advice = '建议按eGFR调整药物剂量，避免肾毒性药物，48小时后复查肾功能及电解质。'
  const ownConsultation = consultation(
    5,
    [me, nephrologist, diabetologist],
    ownPatient,
    '请协助评估肾功能及血糖，指导用药。',
    ['', advice]
  )
  const otherConsultation = consultation(
    26,
    [nephrologist, me, diabetologist],
    otherPatient,
    '请协助评估合并症，指导下一步治疗。',
    []
  )
  const summary = ['采纳会诊意见，已调整医嘱。', advice, '监测三餐前后血糖，暂不加用降糖药。']
  return [
    consultation(80, [me, nephrologist, diabetologist], secondPatient, '请协助调整用药。', summary, 1).event,
    consultation(
      50,
      [diabetologist, me],
      patientOf(diabetologist, 0) ?? otherPatient,
      '请协助评估专科情况。',
      []
    ).event,
    otherConsultation.event,
    textMessage(25.5, diabetologist, otherConsultation.group, '收到，下午查完房过去看病人。'),
    ownConsultation.event,
    textMessage(
      4.9,
      me,
      ownConsultation.group,
      `${ownPatient.bed}床${ownPatient.name}，麻烦两位今天看一下。`
    ),
    textMessage(4, nephrologist, ownConsultation.group, '已看过病人，意见写在会诊记录里了。'),
    sharedCase(90, nephrologist, otherPatient, 1),
    textMessage(89, me, () => to(nephrologist), '看过了，同意目前的方案。'),
    sharedCase(0.6, resident, ownPatient, 3),
    textMessage(0.5, resident, () => to(me), `老师，${ownPatient.bed}床今天的病程写好了，请您看一下[抱拳]`),
    request(60, me, diabetologist, secondPatient, '请协助评估血糖。'),
    request(3, me, nephrologist, ownPatient, '请协助评估肾功能。'),
    request(2, nephrologist, me, otherPatient, '请协助评估专科情况，指导用药。')
  ]
}
