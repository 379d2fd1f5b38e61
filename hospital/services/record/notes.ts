import type { ProgressNoteGroup, ProgressNoteItem } from '../../../src/script/rows/notes'
import { encryptFor } from '../../ciphers'
import { timeText } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import { checkShare } from '../../world/chat/shares'
import { noteMarkup, notesOf } from '../../world/record/notes'
import { sheetPicture } from '../../world/record/nursingSheet'
import { measuredAt, signAt } from '../../world/record/signs'
import { findEntry, recorded } from '../../world/record/stay'

const grouped = (notes: ProgressNoteItem[]): ProgressNoteGroup[] =>
  Object.entries({ BCJL: '病程记录', BLJL: '病历文书' })
    .map(([kind, MingCheng]) => ({
      MingCheng,
      BingChengList: notes.filter(({ LeiXing }) => LeiXing === kind)
    }))
    .filter(({ BingChengList }) => BingChengList.length)

const READINGS_A_PAGE = 28

/** The temperatures on each page of a sheet. Only the nursing record and the temperature sheet have pages. */
function sheetPages({ BingRenZYID, JiLuDLB }: Record<string, string>, { institution, now }: Context) {
  const patient = institution.inpatient(BingRenZYID)
  if (!patient || !['6', 'TMP1'].includes(JiLuDLB)) return []
  const values = measuredAt(patient, now, 0, [2, 6, 10, 14, 18, 22]).map(time =>
    Number(signAt(patient, 'temperature', time))
  )
  return Array.from({ length: Math.ceil(values.length / READINGS_A_PAGE) }, (_, page) =>
    values.slice(page * READINGS_A_PAGE, (page + 1) * READINGS_A_PAGE)
  )
}

export default defineActions({
  'API_BingRenYW.svc': {
    GetBingChengList({ BingRenID }, context) {
      const { institution, now, user } = context
      const patient = institution.inpatient(BingRenID)
      if (patient) checkShare(patient, context)
      const notes = (patient ? recorded(notesOf(patient), patient, now) : []).map(
        ({ id, title, kind, time }) => ({
          BingChengJLID: id,
          BingChengJLSJ: timeText(time).slice(5, 16),
          BingChengMC: title,
          LeiXing: kind
        })
      )
      return user.hospital === '7003'
        ? grouped(notes.map(note => encryptFor('7003', note, 'BingChengMC', 'BingChengJLID')))
        : notes
    },

    GetBingChengNR({ BingChengJLID }, { institution }) {
      const note = findEntry(institution, BingChengJLID, notesOf)
      return note ? [{ BingChengJLNR: noteMarkup(note, note.patient) }] : []
    },

    GetHuLiJLYM: (params, context) => ({ YeMa: sheetPages(params, context).length }),

    GetHuLiJLTP: (params, context) => ({
      Base64: sheetPicture(sheetPages(params, context)[params.YeMa] ?? refuse('没有这一页')).toString(
        'base64'
      )
    })
  }
})
