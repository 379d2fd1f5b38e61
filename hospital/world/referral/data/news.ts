/** What the alliance has published, the newest first. */
export const allianceArticles = [
  {
    title: '医联体检查预约全面开通：社区开单，医院检查，报告直接回传',
    daysAgo: 0.3,
    picture: 'files/banner/centre.svg',
    paragraphs: [
      '即日起，各社区卫生服务中心可为签约患者直接预约CT、磁共振、B超、DR和心电图检查，号源提前七天开放。',
      '患者按预约时段携带身份证到检查科室报到即可，无需再次挂号。报告审核后可在“检查记录”中查看。'
    ]
  },
  {
    title: '关于做好流感高发期双向转诊工作的通知',
    daysAgo: 3.2,
    picture: 'files/banner/flu.svg',
    paragraphs: [
      '老年人、孕产妇、五岁以下儿童及有基础疾病的患者出现持续高热、呼吸困难或意识改变时，请及时上转。',
      '病情稳定、仍需继续治疗的患者由医院下转社区，社区应在三日内完成首次随访。'
    ]
  },
  {
    title: '基层心肺复苏培训班开始报名',
    daysAgo: 9.1,
    picture: 'files/banner/training.svg',
    paragraphs: ['培训内容包括胸外按压、除颤仪的使用和转运途中的监护，请各社区选派两名全科医生参加。']
  },
  {
    title: '住院申请审核时限调整为一个工作日',
    daysAgo: 21.4,
    paragraphs: ['各病区应在收到住院申请后一个工作日内完成审核；不能收治的，请在备注中写明原因和建议。']
  }
]
