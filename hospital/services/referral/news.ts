import type {
  AllianceArticle,
  AllianceNoticeRecord,
  SystemNotice
} from '../../../src/script/rows/allianceNews'
import { addDays, serverDate } from '../../dates'
import { defineActions, refuse, type Action } from '../../service'
import { bedApplicationsOf } from '../../world/admission/bedApplications'
import { institutionIdFor } from '../../world/alliance/communities'
import { allianceArticles } from '../../world/referral/data/news'

const createArticleContent: Action = ({ NeiRongID }, { addressOf }) => {
  const { title, picture, paragraphs } = allianceArticles[NeiRongID - 1] ?? refuse('该资讯已撤回')
  const imageMarkup = picture ? `<p><img src="${addressOf(picture)}" width="750"></p>` : ''
  return { NeiRong: `<h3>${title}</h3>${imageMarkup}${paragraphs.map(text => `<p>${text}</p>`).join('')}` }
}

export default defineActions({
  'API_YuanNeiZX.svc': {
    GetYLTZiXunList: (_, { institution, addressOf }) =>
      allianceArticles.map(({ title, daysAgo, picture }, position): AllianceArticle => ({
        ID: position + 1,
        BiaoTi: title,
        TuPian: picture ? addressOf(picture) : null,
        FaBuSJ: serverDate(addDays(institution.worldStart, -daysAgo))
      })),

    GetYLTZiXunNR: createArticleContent
  },

  'API_GongYongYW.svc': {
    GetXiTongTZList: ({ DangQianYe, YeMianHang }, { institution }) =>
      allianceArticles
        .map(({ title, daysAgo, paragraphs }, position): SystemNotice => ({
          ID: position + 1,
          BiaoTi: title,
          ZhaiYao: paragraphs[0],
          BianJiSJ: serverDate(addDays(institution.worldStart, -daysAgo))
        }))
        .slice((DangQianYe - 1) * YeMianHang, DangQianYe * YeMianHang),

    GetXiTongTZMX: createArticleContent,

    /** New articles, and decisions on applications of the user's institution. */
    GetYLTXiTongXXTSJL(_, { hospital, institution, user }): AllianceNoticeRecord[] {
      const articleMessages = allianceArticles.map(({ title, daysAgo }) => ({
        kind: '医联体资讯',
        text: title,
        sentAt: addDays(institution.worldStart, -daysAgo)
      }))
      const decisionMessages = bedApplicationsOf(hospital.world).flatMap(
        ({ senderId, patient, decision }) => {
          if (!decision || senderId !== institutionIdFor(user)) return []
          const outcomeText = decision.isConfirmed ? '已确认' : `被拒绝：${decision.remark}`
          return {
            kind: '住院',
            text: `${patient.XingMing}的住院申请${outcomeText}`,
            sentAt: decision.decidedAt
          }
        }
      )
      return [...articleMessages, ...decisionMessages]
        .sort((a, b) => b.sentAt.getTime() - a.sentAt.getTime())
        .map(({ kind, text, sentAt }) => ({ XiaoXiLX: kind, NeiRong: text, FaSongSJ: serverDate(sentAt) }))
    }
  }
})
