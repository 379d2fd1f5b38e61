import type { NoticeContent, NoticeRow } from '../../../src/script/rows/reference'
import { addDays, serverDate } from '../../dates'
import { defineActions, type Context } from '../../service'
import { createPaperFile } from '../../world/papers'
import { hospitalNews, officialNotices, partyNotices, type Notice } from '../../world/reference/data/notices'
import { pageOf, findOrRefuse } from '../../world/reference/reading'
import { createDutyRosters, createExpertRoster, type Roster } from '../../world/reference/rosters'

const toNoticeRow = ({ id, title, attachmentName, hoursAgo }: Notice, now: Date): NoticeRow => ({
  NeiRongID: id,
  BiaoTi: title,
  YouWuFJ: attachmentName ? 1 : 0,
  FaBuSJ: serverDate(addDays(now, -hoursAgo / 24))
})

const toSortedRows = (notices: Notice[], now: Date): NoticeRow[] =>
  notices
    .toSorted((a, b) => a.hoursAgo - b.hoursAgo)
    .map(one => ({ ...toNoticeRow(one, now), FenYuanMC: one.branch ?? '' }))

function createContent({ NeiRongID }: { NeiRongID: unknown }, context: Context): NoticeContent {
  const { institution, now, addressOf } = context
  const allNotices: (Notice & Partial<Roster>)[] = [
    ...hospitalNews,
    ...officialNotices,
    ...partyNotices,
    ...createDutyRosters(institution, now),
    createExpertRoster(institution)
  ]
  const {
    id,
    title,
    paragraphs,
    pictureName,
    table = '',
    attachmentName
  } = findOrRefuse(allNotices, NeiRongID, '内容不存在')
  const blocks = pictureName
    ? [`<img src="${addressOf(`files/banner/${pictureName}`)}">`, ...paragraphs]
    : paragraphs
  const NeiRong = `<h3>${title}</h3>${blocks.map(block => `<p>${block}</p>`).join('')}${table}`
  if (!attachmentName) return { NeiRong }
  const FuJianURL = `${institution.id}/notices/${id}.pdf`
  const FuJianDZ = createPaperFile(context, FuJianURL, {
    title: attachmentName.replace('.pdf', ''),
    paragraphs
  })
  return { NeiRong, FuJianList: [{ FuJianDZ, FuJianMC: attachmentName, FuJianURL }] }
}

export default defineActions({
  'API_YuanNeiZX.svc': {
    GetYuanNeiZXLB: ({ DangQianYe }, { now }) => pageOf(toSortedRows(hospitalNews, now), DangQianYe),
    GetYuanNeiZXTNR: createContent,
    GetYuanNeiZXNRByParam: createContent,

    GetDongTaiLBT: (_, { addressOf }) =>
      hospitalNews
        .filter(({ pictureName }) => pictureName)
        .map(({ id, pictureName }) => ({
          NeiRongID: id,
          LunBoTPDZ: addressOf(`files/banner/${pictureName}`)
        })),
    GetLunBoTNR: (params, context) => ({ NeiRong: createContent(params, context).NeiRong })
  },

  'API_GongYongYW.svc': {
    GetHongTouWJ: (_, { now }) => toSortedRows(officialNotices, now),
    GetZhiBanLB: ({ DangQianYe }, { institution, now }) =>
      pageOf(toSortedRows(createDutyRosters(institution, now), now), DangQianYe),
    GetDangWuLB: ({ DangQianYe }, { now }) =>
      pageOf(partyNotices, DangQianYe).map(one => ({
        ...toNoticeRow(one, now),
        ZhaiYao: `<p>${one.paragraphs[0]}</p>`
      }))
  }
})
