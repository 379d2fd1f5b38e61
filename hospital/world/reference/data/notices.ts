export interface Notice {
  id: string
  title: string
  paragraphs: string[]
  /** Hours since it was published. */
  hoursAgo: number
  /** Who published it, if not the hospital as a whole. */
  branch?: string
  /** Name of a file in `files/banner`. The home page shows this picture too. */
  pictureName?: string
  /** Name of the attachment, which holds the same text. */
  attachmentName?: string
}

// prettier-ignore
export const hospitalNews: Notice[] = [
  {
    id: '1', title: '冬季流感防治与职工疫苗接种', hoursAgo: 26, pictureName: 'flu.svg', attachmentName: '职工流感疫苗接种须知.pdf',
    paragraphs: [
      '近期流感样病例占门诊量的比例持续上升，请各科室落实预检分诊，发热患者佩戴口罩后引导至发热门诊。',
      '职工流感疫苗接种在预防保健科进行，工作日8:00至11:30，请携带工作证。孕期、发热或对疫苗成分过敏者请先咨询。'
    ]
  },
  {
    id: '2', title: '全员心肺复苏培训安排', hoursAgo: 49, pictureName: 'training.svg',
    paragraphs: [
      '培训每周三14:30在技能中心举行，每批30人，由急诊医学科带教。',
      '考核内容为成人单人心肺复苏及自动体外除颤器的使用。两年内未通过考核的医护人员请优先报名。'
    ]
  },
  {
    id: '3', title: '胸痛中心全天候开放急诊介入', hoursAgo: 5, pictureName: 'centre.svg',
    paragraphs: [
      '胸痛中心与院前急救实现心电图实时传输，患者可绕行急诊直达导管室。',
      '病区发现疑似急性心肌梗死患者，请在10分钟内完成心电图并呼叫胸痛中心值班医师。'
    ]
  },
  { id: '4', title: '康复治疗大厅改造完成', hoursAgo: 80, branch: '东院区', paragraphs: ['新增步态训练区和作业治疗室，住院患者由康复医学科会诊后预约。'] },
  { id: '5', title: '住院患者可在病区办理出院结算', hoursAgo: 130, paragraphs: ['请在出院前一天开具预出院医嘱，护士站核对费用后即可在床旁结算。'] },
  { id: '6', title: '检验科启用新的急诊生化流水线', hoursAgo: 200, paragraphs: ['急诊生化报告时间缩短至45分钟，采血管种类和参考范围不变。'] },
  { id: '7', title: '儿科夜间门诊延长至22:00', hoursAgo: 270, branch: '东院区', paragraphs: ['呼吸道感染高发期间增开两间诊室，药房和检验窗口同步延时。'] },
  { id: '8', title: '年度职工体检开始预约', hoursAgo: 340, attachmentName: '职工体检安排.pdf', paragraphs: ['请以科室为单位分批预约，体检当天空腹。放射工作人员另加职业健康检查。'] },
  { id: '9', title: '护理技能竞赛落幕', hoursAgo: 430, paragraphs: ['二十个病区参加了静脉治疗和团队急救两项比赛，重症医学科获团体第一名。'] },
  { id: '10', title: '住院楼消防演练顺利完成', hoursAgo: 520, paragraphs: ['演练模拟夜间病区起火。请各病区复查疏散通道，卧床患者的转移用具须定点放置。'] },
  { id: '11', title: '药学门诊开诊', hoursAgo: 640, paragraphs: ['每周二、四上午由临床药师坐诊，为服用五种以上药物的患者梳理用药。'] },
  { id: '12', title: '职工无偿献血活动致谢', hoursAgo: 760, paragraphs: ['共有86名职工参加献血，感谢各科室的支持。'] }
]

// prettier-ignore
export const officialNotices: Notice[] = [
  {
    id: '101', title: '关于进一步落实危急值报告制度的通知', hoursAgo: 50, attachmentName: '危急值报告制度补充规定.pdf',
    paragraphs: ['各科室：', '接到危急值后须复述确认、立即报告经治或值班医师，并在6小时内记录处置经过。医务科每月抽查。']
  },
  {
    id: '102', title: '关于调整抗菌药物分级管理目录的通知', hoursAgo: 220, attachmentName: '抗菌药物分级管理要求.pdf',
    paragraphs: ['各临床科室：', '特殊使用级抗菌药物须经会诊同意，门诊不得使用。抢救时可越级使用，24小时内补办手续。']
  },
  {
    id: '103', title: '关于加强手术安全核查的通知', hoursAgo: 600, branch: '东院区',
    paragraphs: ['各手术科室：', '麻醉实施前、手术开始前和患者离室前，由手术医师、麻醉医师和护士三方共同核查并签名。']
  }
]

// prettier-ignore
export const partyNotices: Notice[] = [
  { id: '201', title: '本月主题党日：社区义诊', hoursAgo: 30, attachmentName: '义诊活动安排.pdf', paragraphs: ['各支部选派医护人员，到结对社区测血压、测血糖并提供用药咨询。', '请于周四前向支部委员报名。'] },
  { id: '202', title: '上季度党费收缴情况公示', hoursAgo: 240, paragraphs: ['各支部党费已按时足额收缴，明细可在党委办公室查阅。', '公示期为五个工作日。'] },
  { id: '203', title: '党员示范岗评选结果', hoursAgo: 560, paragraphs: ['急诊分诊台、门诊药房和导管室被评为本年度党员示范岗。'] }
]
