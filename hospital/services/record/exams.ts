import type { ExamReport, ExamReportRow } from '../../../src/script/rows/exams'
import { withEncryptedFields } from '../../ciphers'
import { addDays, dayText, serverDate } from '../../dates'
import { defineActions, type Context } from '../../service'
import { findRequestedPatient, findPatientByCard } from '../../world/clinic/reports'
import { examBookingsOf, examStatusOf } from '../../world/examBooking/bookings'
import type { Patient } from '../../world/patient'
import { examsOf, reportedExamsOf, type Exam } from '../../world/record/exams'
import { examImagePath, hospitalIdsWithoutImageAddress } from '../../world/record/imaging'
import { findRecordEntry } from '../../world/record/stay'

const toExamRows = (patient: Patient | undefined, now: Date) =>
  (patient ? reportedExamsOf(patient, now) : []).map(({ id, name, sentAt, time }): ExamReportRow => ({
    JianChaID: id,
    XiangMuMC: name,
    SongJianNF: dayText(sentAt).slice(0, 4),
    SongJianRQ: dayText(sentAt).slice(5),
    BaoGaoRQ: serverDate(time)
  }))

type ExamFindings = Pick<Exam, 'sentAt' | 'time' | 'findings' | 'conclusion'>

const findingsFieldsOf = ({ sentAt, time, findings, conclusion }: ExamFindings): ExamReport => ({
  SongJianRQ: serverDate(sentAt),
  BaoGaoRQ: serverDate(time),
  JianChaSJ: findings,
  JianChaJG: conclusion
})

/** Exams that were booked through the alliance show nothing abnormal. */
function findBookedExam(
  examNumber: string,
  hospitalId: string,
  { hospital, now }: Context
): ExamFindings | undefined {
  const booking = examBookingsOf(hospital.world).find(
    one => one.examNumber === examNumber && one.receiverId === hospitalId
  )
  if (!booking || examStatusOf(booking, now) !== '已报告') return undefined
  const sentAt = new Date(`${booking.day}T${booking.time}`)
  const findings = `${booking.examNames}：\r\n所见各结构形态、大小正常，未见异常改变。`
  return { sentAt, time: addDays(sentAt, 0.1), findings, conclusion: '未见明显异常，请结合临床。' }
}

export default defineActions({
  'API_BingRenYW.svc': {
    GetJianChaBG: (params, { institution, now, user }) =>
      toExamRows(findRequestedPatient(institution, params), now).map(row =>
        withEncryptedFields(user.hospitalId, row, 'XiangMuMC', 'JianChaID')
      ),

    GetJianChaBGMX(params, { institution, user, addressOf }) {
      const exam = findRecordEntry(institution, params.JianChaID, examsOf)
      if (!exam) return []
      const report: ExamReport = {
        JianChaID: exam.id,
        XiangMuMC: exam.name,
        ...findingsFieldsOf(exam),
        FangWenHao: `A${exam.id}`,
        PacsWenJian: `F${exam.id}`,
        PacsUrl: hospitalIdsWithoutImageAddress.includes(institution.id)
          ? ''
          : addressOf(examImagePath(institution.id, exam.id))
      }
      return [withEncryptedFields(user.hospitalId, report, 'JianChaJG', 'JianChaSJ')]
    },

    GetYunYingXiangXX({ ShenFenZH }, { institution, addressOf }) {
      const patient = institution.inpatients.find(({ identity }) => identity && identity === ShenFenZH)
      return { Url: addressOf(`outside/reports/${institution.id}/${patient?.id ?? ''}`) }
    },

    YLTGetJianChaBG: ({ BingRenID, JiGouDM }, { hospital, now }) =>
      toExamRows(hospital.world.institution(JiGouDM).findPatient(BingRenID), now),

    YLTGetJianChaBGMX({ JianChaID, JiGouDM }, context) {
      const partnerInstitution = context.hospital.world.institution(JiGouDM)
      const exam =
        findRecordEntry(partnerInstitution, JianChaID, examsOf) ?? findBookedExam(JianChaID, JiGouDM, context)
      return exam ? [findingsFieldsOf(exam)] : []
    }
  },

  'API_YiDongZJ.svc': {
    GetMenZhenJCBG: ({ JiuZhenKH }, { institution, now }) =>
      toExamRows(findPatientByCard(institution, JiuZhenKH), now)
  }
})
