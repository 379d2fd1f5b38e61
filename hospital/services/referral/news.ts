import type {
  AllianceArticle,
  AllianceNoticeRecord,
  SystemNotice
} from '../../../src/script/rows/allianceNews'
import { addDays, serverDate } from '../../dates'
import { defineActions, refuse, type Action } from '../../service'
import { admissions } from '../../world/admission/admissions'
import { clinicIdFor } from '../../world/alliance/communities'
import { articles } from '../../world/referral/data/news'

const article: Action = ({ NeiRongID }, { address }) => {
  const { title, picture, paragraphs } = articles[NeiRongID - 1] ?? refuse('该资讯已撤回')
  const image = picture ? `<p><img src="${address(picture)}" width="750"></p>` : ''
  return { NeiRong: `<h3>${title}</h3>${image}${paragraphs.map(text => `<p>${text}</p>`).join('')}` }
}

export default defineActions({
  'API_YuanNeiZX.svc': {
    GetYLTZiXunList: (_, { institution, address }) =>
      articles.map(({ title, days, picture }, position): AllianceArticle => ({
        ID: position + 1,
        BiaoTi: title,
        TuPian: picture ? address(picture) : null,
        FaBuSJ: serverDate(addDays(institution.began, -days))
      })),

    GetYLTZiXunNR: article
  },

  'API_GongYongYW.svc': {
    GetXiTongTZList: ({ DangQianYe, YeMianHang }, { institution }) =>
      articles
        .map(({ title, days, paragraphs }, position): SystemNotice => ({
          ID: position + 1,
          BiaoTi: title,
          ZhaiYao: paragraphs[0],
          BianJiSJ: serverDate(addDays(institution.began, -days))
        }))
        .slice((DangQianYe - 1) * YeMianHang, DangQianYe * YeMianHang),

    GetXiTongTZMX: article,

    /** New articles, and decisions on applications of the user's institution. */
    GetYLTXiTongXXTSJL(_, { hospital, institution, user }): AllianceNoticeRecord[] {
      const news = articles.map(({ title, days }) => ({
        kind: '医联体资讯',
        text: title,
        at: addDays(institution.began, -days)
      }))
      const decided = admissions(hospital.world).flatMap(({ home, patient, decision }) => {
        if (!decision || home !== clinicIdFor(user)) return []
        const outcome = decision.isConfirmed ? '已确认' : `被拒绝：${decision.remark}`
        return { kind: '住院', text: `${patient.XingMing}的住院申请${outcome}`, at: decision.at }
      })
      return [...news, ...decided]
        .sort((a, b) => b.at.getTime() - a.at.getTime())
        .map(({ kind, text, at }) => ({ XiaoXiLX: kind, NeiRong: text, FaSongSJ: serverDate(at) }))
    }
  }
})
