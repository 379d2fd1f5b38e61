import type { ChatTarget } from '../../../src/shell/chatTypes'
import { accounts } from '../../accounts'
import { addDays, dayText } from '../../dates'
import { memoize } from '../../memoize'
import type { Patient } from '../patient'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { Chat, targetOfDiscussion } from './chat'
import type { ConsultationApplication, Consultation, ConsultationInvitation } from './consultations'

/** The chats and consultations of a hospital. Its sample accounts on the wards have some from the start. */
export const chatStateOf = memoize((institution: Institution) => {
  const chatState = {
    chat: new Chat(),
    consultations: [] as Consultation[],
    invitations: [] as ConsultationInvitation[]
  }
  const doctors = institution.staff.filter(
    ({ phone, category, department }) =>
      category === '医生' && department.ward && accounts.some(account => account.phone === phone)
  )
  // The samples are created in order of time, across all doctors.
  const sampleEvents = doctors.flatMap((doctor, doctorIndex) =>
    sampleEventsOf(institution, doctor, doctorIndex, chatState)
  )
  for (const [hoursAgo, createSample] of sampleEvents.sort(([a], [b]) => b - a))
    createSample(addDays(institution.worldStart, -hoursAgo / 24))
  return chatState
})

interface ChatState {
  chat: Chat
  consultations: Consultation[]
  invitations: ConsultationInvitation[]
}
type SampleEvent = [hoursAgo: number, create: (time: Date) => void]

const createApplication = (patient: Patient, YaoQiuMD: string, time: Date): ConsultationApplication => ({
  BingRenXM: patient.name,
  BingRenXB: patient.sex,
  BingRenNL: patient.age,
  BingRenCH: patient.bed,
  BingRenBAH: patient.recordNumber,
  BingRenRYRQ: dayText(patient.admittedAt),
  BingRenZYID: patient.id,
  BingQingZY: `因“${patient.complaint}”入院。${patient.progressNotes[0]?.text ?? ''}`,
  LinChuangZD: patient.problems.map(({ illness }) => illness).join('，'),
  YaoQiuMD,
  HuiZhenYQRQ: dayText(time)
})

function sampleEventsOf(
  institution: Institution,
  doctor: Staff,
  doctorIndex: number,
  chatState: ChatState
): SampleEvent[] {
  const { chat, consultations, invitations } = chatState
  const doctorsOf = (departmentName: string) =>
    institution.staff.filter(
      person =>
        person.department.name === departmentName &&
        person.category === '医生' &&
        person.userId &&
        person !== doctor
    )
  const patientOf = ({ department }: Staff, patientIndex: number) => {
    const patients = institution.inpatients.filter(
      patient => patient.department === department && patient.admittedAt < addDays(institution.worldStart, -4)
    )
    return patients[(doctorIndex * 3 + patientIndex) % patients.length]
  }
  const [resident, nephrologist, endocrinologist] = [doctor.department.name, '肾内科', '内分泌科'].map(
    departmentName => doctorsOf(departmentName).at(-1)
  )
  if (!resident || !nephrologist || !endocrinologist) return []
  const [ownPatient, secondPatient, otherPatient] = [
    patientOf(doctor, 0),
    patientOf(doctor, 1),
    patientOf(nephrologist, 0)
  ]
  if (!ownPatient || !secondPatient || !otherPatient) return []

  const privateTargetOf = (partner: Staff): ChatTarget => ({
    conversationType: 'PRIVATE',
    targetId: partner.id
  })
  function writeMessage(
    sender: Staff,
    target: ChatTarget,
    objectName: string,
    content: object,
    time: Date,
    extraFields = {}
  ) {
    const userName =
      chat.discussions.get(target.targetId)?.name ??
      institution.staff.find(({ id }) => id === target.targetId)!.name
    const extra = JSON.stringify({ ...extraFields, userName, sendName: sender.name })
    chat.postMessage(sender.id, target, { objectName, content: { ...content, extra } }, time)
    chat.ensureThread(sender.id, target).unreadCount = 0
  }
  const createTextMessageEvent = (
    hoursAgo: number,
    sender: Staff,
    resolveTarget: () => ChatTarget,
    text: string
  ): SampleEvent => [hoursAgo, time => writeMessage(sender, resolveTarget(), 'RC:TxtMsg', { text }, time)]
  const createSharedCaseEvent = (
    hoursAgo: number,
    sender: Staff,
    patient: Patient,
    validDays: number
  ): SampleEvent => [
    hoursAgo,
    time => {
      const content = {
        title: `患者${patient.name}的病历`,
        description: `有效时间:${validDays}天内`,
        imageUrl: ''
      }
      const patientFields = {
        bingRenID: patient.id,
        yingErID: '0',
        bingRenXM: patient.name,
        ChuangHao: patient.bed
      }
      const extraFields = {
        type: '病历',
        ...patientFields,
        youXiaoRQ: dayText(addDays(time, validDays)),
        yueDuRID: doctor.id
      }
      writeMessage(sender, privateTargetOf(doctor), 'RC:ImgTextMsg', content, time, extraFields)
    }
  ]

  function planConsultation(
    hoursAgo: number,
    people: Staff[],
    patient: Patient,
    purpose: string,
    opinionTexts: string[],
    state = 0
  ) {
    const [creator, ...invitedDoctors] = people
    let discussionId = ''
    function startConsultation(time: Date) {
      const id = String(consultations.length + 1)
      const application = createApplication(patient, purpose, time)
      const opinions = new Map(
        people.map((person, index) => [
          person,
          opinionTexts[index] ? { text: opinionTexts[index], time: addDays(time, 0.04) } : undefined
        ])
      )
      if (invitedDoctors.length > 1) {
        const name = `${[...invitedDoctors, creator].map(person => person.name).join('、')}等${people.length}人`
        discussionId = chat.createDiscussion(
          creator.id,
          name,
          invitedDoctors.map(person => person.id),
          time
        )
        const content = {
          title: `患者${patient.name}的会诊申请单`,
          description: `临床诊断:${application.LinChuangZD}`,
          imageUrl: ''
        }
        writeMessage(creator, targetOfDiscussion(discussionId), 'RC:ImgTextMsg', content, time, {
          huizhenID: id,
          type: '会诊'
        })
      }
      consultations.push({ id, creator, time, application, discussionId, stateCode: state, opinions })
    }
    return {
      event: [hoursAgo, startConsultation] satisfies SampleEvent,
      getTarget: () => targetOfDiscussion(discussionId)
    }
  }
  const createInvitationEvent = (
    hoursAgo: number,
    creator: Staff,
    invitedDoctor: Staff,
    patient: Patient,
    purpose: string
  ): SampleEvent => [
    hoursAgo,
    time => {
      const application = createApplication(patient, purpose, time)
      const acceptedBy = hoursAgo > 24 ? invitedDoctor : undefined
      const id = String(invitations.length + 1)
      invitations.push({ id, creator, time, application, invitedDoctors: [invitedDoctor], acceptedBy })
    }
  ]

  const advice = '建议按eGFR调整药物剂量，避免肾毒性药物，48小时后复查肾功能及电解质。'
  const ownConsultation = planConsultation(
    5,
    [doctor, nephrologist, endocrinologist],
    ownPatient,
    '请协助评估肾功能及血糖，指导用药。',
    ['', advice]
  )
  const otherConsultation = planConsultation(
    26,
    [nephrologist, doctor, endocrinologist],
    otherPatient,
    '请协助评估合并症，指导下一步治疗。',
    []
  )
  const finalOpinions = ['采纳会诊意见，已调整医嘱。', advice, '监测三餐前后血糖，暂不加用降糖药。']
  return [
    planConsultation(
      80,
      [doctor, nephrologist, endocrinologist],
      secondPatient,
      '请协助调整用药。',
      finalOpinions,
      1
    ).event,
    planConsultation(
      50,
      [endocrinologist, doctor],
      patientOf(endocrinologist, 0) ?? otherPatient,
      '请协助评估专科情况。',
      []
    ).event,
    otherConsultation.event,
    createTextMessageEvent(
      25.5,
      endocrinologist,
      otherConsultation.getTarget,
      '收到，下午查完房过去看病人。'
    ),
    ownConsultation.event,
    createTextMessageEvent(
      4.9,
      doctor,
      ownConsultation.getTarget,
      `${ownPatient.bed}床${ownPatient.name}，麻烦两位今天看一下。`
    ),
    createTextMessageEvent(4, nephrologist, ownConsultation.getTarget, '已看过病人，意见写在会诊记录里了。'),
    createSharedCaseEvent(90, nephrologist, otherPatient, 1),
    createTextMessageEvent(89, doctor, () => privateTargetOf(nephrologist), '看过了，同意目前的方案。'),
    createSharedCaseEvent(0.6, resident, ownPatient, 3),
    createTextMessageEvent(
      0.5,
      resident,
      () => privateTargetOf(doctor),
      `老师，${ownPatient.bed}床今天的病程写好了，请您看一下[抱拳]`
    ),
    createInvitationEvent(60, doctor, endocrinologist, secondPatient, '请协助评估血糖。'),
    createInvitationEvent(3, doctor, nephrologist, ownPatient, '请协助评估肾功能。'),
    createInvitationEvent(2, nephrologist, doctor, otherPatient, '请协助评估专科情况，指导用药。')
  ]
}
