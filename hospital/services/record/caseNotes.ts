import type { CaseNote, CaseNoteCategory } from '../../../src/script/rows/notes'
import { serverDate } from '../../dates'
import { memoize } from '../../memoize'
import { defineActions, refuse } from '../../service'
import type { Staff } from '../../world/staff'

const categoryNames = [
  '首次病程记录',
  '日常病程记录',
  '上级医师查房记录',
  '交接班记录',
  '术前小结',
  '术后首次病程记录',
  '抢救记录',
  '危急值处理记录',
  '会诊记录',
  '出院小结'
]

/** Case notes that a doctor has written, the newest first. */
const caseNoteStateOf = memoize((_: Staff) => ({ notes: [] as CaseNote[], lastId: 0 }))

export default defineActions({
  'API_GongYongYW.svc': {
    GetBingLiLXList: (): CaseNoteCategory[] =>
      categoryNames.map((LeiXingMC, index) => ({ LeiXingMC, LeiXingDM: String(index + 1) })),

    GetBingLiYYList: (_, { user }) => caseNoteStateOf(user).notes,

    SaveBingLiYY(note: CaseNote, { user, institution, now }) {
      if (!institution.findPatient(String(note.BingRenID))) refuse('未找到该患者')
      const noteState = caseNoteStateOf(user)
      if (note.ID === '0')
        noteState.notes.unshift({
          ...note,
          ID: String(++noteState.lastId),
          ChuangJianSJ: serverDate(now)
        })
      else Object.assign(noteState.notes.find(({ ID }) => ID === note.ID) ?? refuse('该病历已被删除'), note)
    },

    DeleteBingLi({ ID }, { user }) {
      caseNoteStateOf(user).notes = caseNoteStateOf(user).notes.filter(note => note.ID !== ID)
    }
  }
})
