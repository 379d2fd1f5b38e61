import type { ExamReport, ExamReportRow } from '../../../src/script/rows/exams'
import { encryptFor } from '../../ciphers'
import { addDays, dayText, serverDate } from '../../dates'
import { defineActions, type Context } from '../../service'
import { requestedPatient, patientOfCard } from '../../world/clinic/reports'
import { examBookings, examStatus } from '../../world/examBooking/bookings'
import type { Inpatient } from '../../world/inpatient'
import { examsOf, reportedExams, type Exam } from '../../world/record/exams'
import { filmPath, withoutReportAddresses } from '../../world/record/imaging'
import { findEntry } from '../../world/record/stay'

const examRows = (patient: Inpatient | undefined, now: Date) =>
  (patient ? reportedExams(patient, now) : []).map(({ id, name, sent, time }): ExamReportRow => ({
    JianChaID: id,
    XiangMuMC: name,
    SongJianNF: dayText(sent).slice(0, 4),
    SongJianRQ: dayText(sent).slice(5),
    BaoGaoRQ: serverDate(time)
  }))

type Findings = Pick<Exam, 'sent' | 'time' | 'findings' | 'conclusion'>

const findingsFields = ({ sent, time, findings, conclusion }: Findings): ExamReport => ({
  SongJianRQ: serverDate(sent),
  BaoGaoRQ: serverDate(time),
  JianChaSJ: findings,
  JianChaJG: conclusion
})

/** Exams that were booked through the alliance show nothing abnormal. */
function bookedExam(number: string, code: string, { hospital, now }: Context): Findings | undefined {
  const booking = examBookings(hospital.world).find(one => one.examNumber === number && one.hospital === code)
  if (!booking || examStatus(booking, now) !== '已报告') return undefined
  const sent = new Date(`${booking.day}T${booking.time}`)
  const findings = `${booking.name}：\r\n所见各结构形态、大小正常，未见异常改变。`
  return { sent, time: addDays(sent, 0.1), findings, conclusion: '未见明显异常，请结合临床。' }
}

export default defineActions({
  'API_BingRenYW.svc': {
    GetJianChaBG: (params, { institution, now, user }) =>
      examRows(requestedPatient(institution, params), now).map(row =>
        encryptFor(user.hospital, row, 'XiangMuMC', 'JianChaID')
      ),

    GetJianChaBGMX(params, { institution, user, address }) {
      const exam = findEntry(institution, params.JianChaID, examsOf)
      if (!exam) return []
      const report: ExamReport = {
        JianChaID: exam.id,
        XiangMuMC: exam.name,
        ...findingsFields(exam),
        FangWenHao: `A${exam.id}`,
        PacsWenJian: `F${exam.id}`,
        PacsUrl: withoutReportAddresses.includes(institution.id)
          ? ''
          : address(filmPath(institution.id, exam.id))
      }
      return [encryptFor(user.hospital, report, 'JianChaJG', 'JianChaSJ')]
    },

    GetYunYingXiangXX({ ShenFenZH }, { institution, address }) {
      const patient = institution.inpatients.find(({ identity }) => identity && identity === ShenFenZH)
      return { Url: address(`outside/reports/${institution.id}/${patient?.id ?? ''}`) }
    },

    YLTGetJianChaBG: ({ BingRenID, JiGouDM }, { hospital, now }) =>
      examRows(hospital.world.institution(JiGouDM).inpatient(BingRenID), now),

    YLTGetJianChaBGMX({ JianChaID, JiGouDM }, context) {
      const partner = context.hospital.world.institution(JiGouDM)
      const exam = findEntry(partner, JianChaID, examsOf) ?? bookedExam(JianChaID, JiGouDM, context)
      return exam ? [findingsFields(exam)] : []
    }
  },

  'API_YiDongZJ.svc': {
    GetMenZhenJCBG: ({ JiuZhenKH }, { institution, now }) =>
      examRows(patientOfCard(institution, JiuZhenKH), now)
  }
})
