import type {
  OfficialAttachment,
  OfficialDocument,
  OfficialDocumentRow
} from '../../../src/script/rows/workflow'
import { addDays, atHour, timeText } from '../../dates'
import { memoize } from '../../memoize'
import { defineActions, refuse, type Context } from '../../service'
import { officialPapers } from '../../world/office/data/papers'
import { createPaperFile } from '../../world/papers'
import type { Staff } from '../../world/staff'

type DocumentReview = NonNullable<OfficialDocument['SpList']>[number]

/** Reviews by the document's id. */
const reviewsOf = memoize((_: Staff) => new Map<number, DocumentReview>())

const documentsOf = ({ institution, user }: Context) =>
  officialPapers.map(({ review, ...paper }, position) => {
    const id = position + 1
    const time = atHour(addDays(institution.worldStart, -paper.daysAgo), 10, 15 * id)
    const sampleReview = review ? { SPYJ: '1', SPNR: review, SPSJ: timeText(addDays(time, 0.2)) } : undefined
    const author = institution.staff.findLast(({ department }) => department.name === paper.office)!
    return { ...paper, id, time, author, review: reviewsOf(user).get(id) ?? sampleReview }
  })

const findDocument = (ID: unknown, context: Context) =>
  documentsOf(context).find(({ id }) => id === Number(ID)) ?? refuse('公文不存在')

export default defineActions({
  'API_GongYongYW.svc': {
    GetGongWenSYList: ({ shbz }, context): OfficialDocumentRow[] =>
      documentsOf(context)
        .filter(({ review }) => Number(shbz) === (review ? 2 : 1))
        .map(({ id, title, author, time }) => ({
          SQID: id,
          MC: title,
          XM: author.name,
          FQSJ: timeText(time)
        })),

    GetGongWenSYNR({ ID }, context): OfficialDocument {
      const { title, paragraphs, office, author, review } = findDocument(ID, context)
      const bodyMarkup = paragraphs.map(text => `<p style="text-indent:2em">${text}</p>`).join('')
      const NeiRong = `${bodyMarkup}<p style="text-align:right"><b>${office}</b></p>`
      return { BiaoTi: title, NeiRong, XM: author.name, SpList: review ? [review] : [] }
    },

    GetGongWenSYFJList({ ID }, context): OfficialAttachment[] {
      const { id, attachment } = findDocument(ID, context)
      if (!attachment) return []
      const WenJianL = createPaperFile(context, `${context.institution.id}/official/${id}.pdf`, attachment)
      return [{ ZhenShiM: `${attachment.title}.pdf`, WenJianL }]
    },

    SaveGongWenSY({ ID, shyj, spnr = null }, context) {
      const { id, review } = findDocument(ID, context)
      if (review) refuse('该公文已审批')
      reviewsOf(context.user).set(id, { SPYJ: shyj, SPNR: spnr, SPSJ: timeText(context.now) })
    }
  }
})
