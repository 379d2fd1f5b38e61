import type { ExamReport, ExamReportRow } from '../../../src/script/rows/exams'
import { encryptFor } from '../../ciphers'
import { dayText, serverDate } from '../../dates'
import { defineActions } from '../../service'
import { examsOf, reportedExams } from '../../world/record/exams'
import { filmPath, withoutReportAddresses } from '../../world/record/imaging'
import { findEntry } from '../../world/record/stay'

export default defineActions({
  'API_BingRenYW.svc': {
    GetJianChaBG({ BingRenID }, { institution, now, user }) {
      const patient = institution.inpatient(BingRenID)
      return (patient ? reportedExams(patient, now) : []).map(({ id, name, sent, time }) => {
        const row: ExamReportRow = {
          JianChaID: id,
          XiangMuMC: name,
          SongJianNF: dayText(sent).slice(0, 4),
          SongJianRQ: dayText(sent).slice(5),
          BaoGaoRQ: serverDate(time)
        }
        return encryptFor(user.hospital, row, 'XiangMuMC', 'JianChaID')
      })
    },

    GetJianChaBGMX({ JianChaID }, { institution, user, address }) {
      const exam = findEntry(institution, JianChaID, examsOf)
      if (!exam) return []
      const report: ExamReport = {
        JianChaID,
        XiangMuMC: exam.name,
        SongJianRQ: serverDate(exam.sent),
        BaoGaoRQ: serverDate(exam.time),
        JianChaSJ: exam.findings,
        JianChaJG: exam.conclusion,
        FangWenHao: `A${exam.id}`,
        PacsUrl: withoutReportAddresses.includes(institution.id)
          ? ''
          : address(filmPath(institution.id, exam.id))
      }
      return [encryptFor(user.hospital, report, 'JianChaJG', 'JianChaSJ')]
    },

    GetYunYingXiangXX({ ShenFenZH }, { institution, address }) {
      const patient = institution.inpatients.find(({ identity }) => identity && identity === ShenFenZH)
      return { Url: address(`outside/reports/${institution.id}/${patient?.id ?? ''}`) }
    }
  }
})
