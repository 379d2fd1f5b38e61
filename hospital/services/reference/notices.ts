import type { NoticeContent, NoticeRow } from '../../../src/script/rows/reference'
import { addDays, serverDate } from '../../dates'
import { defineActions, type Context } from '../../service'
import { attachFile } from '../../world/papers'
import { hospitalNews, officialNotices, partyItems, type Notice } from '../../world/reference/data/notices'
import { pageOf, withId } from '../../world/reference/reading'
import { dutyLists, expertSchedule, type Roster } from '../../world/reference/rosters'

const rowOf = ({ id, title, file, age }: Notice, now: Date): NoticeRow => ({
  NeiRongID: id,
  BiaoTi: title,
  YouWuFJ: file ? 1 : 0,
  FaBuSJ: serverDate(addDays(now, -age / 24))
})

const listOf = (notices: Notice[], now: Date): NoticeRow[] =>
  notices.toSorted((a, b) => a.age - b.age).map(one => ({ ...rowOf(one, now), FenYuanMC: one.branch ?? '' }))

function contentOf({ NeiRongID }: { NeiRongID: unknown }, context: Context): NoticeContent {
  const { institution, now, address } = context
  const all: (Notice & Partial<Roster>)[] = [
    ...hospitalNews,
    ...officialNotices,
    ...partyItems,
    ...dutyLists(institution, now),
    expertSchedule(institution)
  ]
  const { id, title, paragraphs, picture, table = '', file } = withId(all, NeiRongID, '内容不存在')
  const blocks = picture ? [`<img src="${address(`files/banner/${picture}`)}">`, ...paragraphs] : paragraphs
  const NeiRong = `<h3>${title}</h3>${blocks.map(block => `<p>${block}</p>`).join('')}${table}`
  if (!file) return { NeiRong }
  const FuJianURL = `${institution.id}/notices/${id}.pdf`
  const FuJianDZ = attachFile(context, FuJianURL, { title: file.replace('.pdf', ''), paragraphs })
  return { NeiRong, FuJianList: [{ FuJianDZ, FuJianMC: file, FuJianURL }] }
}

export default defineActions({
  'API_YuanNeiZX.svc': {
    GetYuanNeiZXLB: ({ DangQianYe }, { now }) => pageOf(listOf(hospitalNews, now), DangQianYe),
    GetYuanNeiZXTNR: contentOf,
    GetYuanNeiZXNRByParam: contentOf,

    GetDongTaiLBT: (_, { address }) =>
      hospitalNews
        .filter(({ picture }) => picture)
        .map(({ id, picture }) => ({ NeiRongID: id, LunBoTPDZ: address(`files/banner/${picture}`) })),
    GetLunBoTNR: (params, context) => ({ NeiRong: contentOf(params, context).NeiRong })
  },

  'API_GongYongYW.svc': {
    GetHongTouWJ: (_, { now }) => listOf(officialNotices, now),
    GetZhiBanLB: ({ DangQianYe }, { institution, now }) =>
      pageOf(listOf(dutyLists(institution, now), now), DangQianYe),
    GetDangWuLB: ({ DangQianYe }, { now }) =>
      pageOf(partyItems, DangQianYe).map(one => ({
        ...rowOf(one, now),
        ZhaiYao: `<p>${one.paragraphs[0]}</p>`
      }))
  }
})
