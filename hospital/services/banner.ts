import { defineActions, refuse } from '../service'

const articles = [
  {
    id: '1',
    picture: 'flu.svg',
    title: '冬季流感防治与职工疫苗接种',
    paragraphs: [
      '近期流感样病例占门诊量的比例持续上升，请各科室落实预检分诊，发热患者佩戴口罩后引导至发热门诊。',
      '职工流感疫苗接种在预防保健科进行，工作日8:00至11:30，请携带工作证。孕期、发热或对疫苗成分过敏者请先咨询。'
    ]
  },
  {
    id: '2',
    picture: 'training.svg',
    title: '全员心肺复苏培训安排',
    paragraphs: [
      '培训每周三14:30在技能中心举行，每批30人，由急诊医学科带教。',
      '考核内容为成人单人心肺复苏及自动体外除颤器的使用。两年内未通过考核的医护人员请优先报名。'
    ]
  },
  {
    id: '3',
    picture: 'centre.svg',
    title: '胸痛中心全天候开放急诊介入',
    paragraphs: [
      '胸痛中心与院前急救实现心电图实时传输，患者可绕行急诊直达导管室。',
      '病区发现疑似急性心肌梗死患者，请在10分钟内完成心电图并呼叫胸痛中心值班医师。'
    ]
  }
]

export default defineActions({
  'API_YuanNeiZX.svc': {
    GetDongTaiLBT: (_, { address }) =>
      articles.map(({ id, picture }) => ({
        NeiRongID: id,
        LunBoTPDZ: address(`files/banner/${picture}`)
      })),

    GetLunBoTNR({ NeiRongID }, { address }) {
      const article = articles.find(({ id }) => id === String(NeiRongID))
      if (!article) return refuse('文章不存在')
      const text = article.paragraphs.map(paragraph => `<p>${paragraph}</p>`).join('')
      const picture = `<p><img src="${address(`files/banner/${article.picture}`)}"></p>`
      return { NeiRong: `<h3>${article.title}</h3>${picture}${text}` }
    }
  }
})
