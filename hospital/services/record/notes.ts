import type { ProgressNoteGroup, ProgressNoteItem } from '../../../src/script/rows/notes'
import { withEncryptedFields } from '../../ciphers'
import { timeText } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import { refuseExpiredShares } from '../../world/chat/shares'
import { noteMarkup, notesOf } from '../../world/record/notes'
import { drawNursingSheet } from '../../world/record/nursingSheet'
import { measurementTimesOf, vitalSignAt } from '../../world/record/signs'
import { findRecordEntry, selectRecordedEntries } from '../../world/record/stay'

const groupByKind = (notes: ProgressNoteItem[]): ProgressNoteGroup[] =>
  Object.entries({ BCJL: '病程记录', BLJL: '病历文书', SSJL: '手术记录' })
    .map(([kind, MingCheng]) => ({
      MingCheng,
      BingChengList: notes.filter(({ LeiXing }) => LeiXing === kind)
    }))
    .filter(({ BingChengList }) => BingChengList.length)

const READINGS_PER_PAGE = 28

/** The temperatures on each page of a sheet. Only the nursing record and the temperature sheet have pages. */
function sheetPagesOf({ BingRenZYID, JiLuDLB }: Record<string, string>, { institution, now }: Context) {
  const patient = institution.findPatient(BingRenZYID)
  if (!patient || !['6', 'TMP1'].includes(JiLuDLB)) return []
  const temperatures = measurementTimesOf(patient, now, 0, [2, 6, 10, 14, 18, 22]).map(time =>
    Number(vitalSignAt(patient, 'temperature', time))
  )
  return Array.from({ length: Math.ceil(temperatures.length / READINGS_PER_PAGE) }, (_, pageIndex) =>
    temperatures.slice(pageIndex * READINGS_PER_PAGE, (pageIndex + 1) * READINGS_PER_PAGE)
  )
}

export default defineActions({
  'API_BingRenYW.svc': {
    GetBingChengList({ BingRenID }, context) {
      const { institution, now, user } = context
      const patient = institution.findPatient(BingRenID)
      if (patient) refuseExpiredShares(patient, context)
      const notes = (patient ? selectRecordedEntries(notesOf(patient), patient, now) : []).map(
        ({ id, title, kind, time }) => ({
          BingChengJLID: id,
          BingChengJLSJ: timeText(time).slice(5, 16),
          BingChengMC: title,
          LeiXing: kind
        })
      )
      return user.hospitalId === '7003'
        ? groupByKind(notes.map(note => withEncryptedFields('7003', note, 'BingChengMC', 'BingChengJLID')))
        : notes
    },

    GetBingChengNR({ BingChengJLID }, { institution }) {
      const note = findRecordEntry(institution, BingChengJLID, notesOf)
      return note ? [{ BingChengJLNR: noteMarkup(note, note.patient) }] : []
    },

    GetHuLiJLYM: (params, context) => ({ YeMa: sheetPagesOf(params, context).length }),

    GetHuLiJLTP: (params, context) => ({
      Base64: drawNursingSheet(sheetPagesOf(params, context)[params.YeMa] ?? refuse('没有这一页')).toString(
        'base64'
      )
    })
  }
})
