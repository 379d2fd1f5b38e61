import { defineActions } from '../../service'
import { noteMarkup, type Note } from '../../world/record/notes'
import { endOfRecord } from '../../world/record/stay'

export default defineActions({
  'API_RuYuanSQ.svc': {
    GetChuYuanXJ({ BingRenID, JiGouDM }, { hospital, now }) {
      const patient = hospital.world.institution(JiGouDM).findPatient(BingRenID)
      if (!patient) return { BingLiNR: '' }
      const { id, complaint, problems, progressNotes, department } = patient
      const paragraphs: Note['paragraphs'] = [
        ['入院情况', `${complaint || problems[0].illness}。`],
        ['出院诊断', problems.map(({ illness }) => illness).join('，')],
        ['诊疗经过', progressNotes.map(({ text }) => text).join('')],
        ['出院医嘱', `按时服药，两周后${department.name}门诊复查，不适随诊。`]
      ]
      const note: Note = { id, title: '出院小结', kind: 'BLJL', time: endOfRecord(patient, now), paragraphs }
      return { BingLiNR: noteMarkup(note, patient) }
    }
  }
})
