import type { Paper } from '../../papers'

const createPaper = (title: string, ...paragraphs: string[]): Paper => ({ title, paragraphs })

export interface Folder {
  name: string
  folders?: Folder[]
  documents?: Paper[]
}

export const documentLibrary: Folder[] = [
  {
    name: '规章制度',
    folders: [
      {
        name: '医疗管理',
        folders: [
          {
            name: '核心制度',
            documents: [
              createPaper(
                '首诊负责制度',
                '一、首位接诊医师在一次就诊过程结束前或由其他医师接诊前，负责该患者的全程诊疗管理。',
                '二、首诊医师应当做好医疗记录，保障医疗行为可追溯。',
                '三、非本院诊疗科目范围内的疾病，应告知患者或其法定代理人，并建议前往相应医疗机构就诊。'
              ),
              createPaper(
                '会诊制度',
                '一、急会诊应当在请求发出后10分钟内到位，普通会诊应当在24小时内完成。',
                '二、请求会诊的医师应当陪同完成会诊，会诊情况应当在会诊单中记录。',
                '三、会诊意见的处置情况应当在病程中记录。'
              ),
              createPaper(
                '手术安全核查制度',
                '手术医师、麻醉医师和手术室护士三方，分别在麻醉实施前、手术开始前和患者离开手术室前，共同核查患者身份、手术部位和手术方式。',
                '核查表应当纳入病历。'
              )
            ]
          },
          {
            name: '病案管理',
            documents: [
              createPaper(
                '住院病历书写时限与归档要求',
                '入院记录在入院后24小时内完成，首次病程记录在入院后8小时内完成。',
                '抢救记录在抢救结束后6小时内据实补记。出院病历在3个工作日内归档。'
              )
            ]
          }
        ]
      },
      {
        name: '院感防控',
        documents: [
          createPaper(
            '手卫生规范',
            '接触患者前、清洁或无菌操作前、暴露于体液风险后、接触患者后、接触患者周围环境后，均应执行手卫生。',
            '揉搓双手不少于15秒。戴手套不能代替手卫生。'
          ),
          createPaper(
            '医务人员血源性病原体职业暴露应急处置与报告流程',
            '发生锐器伤后，由近心端向远心端轻轻挤出血液，用肥皂液和流动水冲洗，再以75%乙醇或0.5%碘伏消毒。',
            '立即报告科室负责人和院感管理部门，评估暴露源并按需预防用药。'
          )
        ]
      }
    ]
  },
  {
    name: '办事指南',
    documents: [
      createPaper('差旅费报销须知', '出差结束后30日内，凭审批单、会议通知和发票到财务部办理报销。'),
      createPaper('职工体检安排', '在职职工每年体检一次，由各科室按批次预约。体检当日请空腹并携带工作证。')
    ]
  },
  { name: '培训课件' }
]

/** Documents that wait for a leader's review or have had it, with the office that submits them. */
export const officialPapers: (Paper & {
  office: string
  daysAgo: number
  attachment?: Paper
  review?: string
})[] = [
  {
    ...createPaper(
      '关于开展病历质量专项检查的请示',
      '为提高病历内涵质量，拟于下月对全院运行病历和归档病历进行专项检查。',
      '每个病区抽查运行病历10份，重点检查三级查房记录、知情同意书和危急值处置记录，结果纳入科室绩效考核。',
      '妥否，请批示。'
    ),
    office: '医务部',
    daysAgo: 1,
    attachment: createPaper(
      '病历质量检查评分表',
      '入院记录20分，病程记录40分，知情同意15分，医嘱与辅助检查15分，书写规范10分。',
      '90分及以上为甲级病历。'
    )
  },
  {
    ...createPaper(
      '关于信息系统停机维护的请示',
      '因核心存储扩容，拟于下周六0时至2时暂停住院医生站和检验系统。',
      '其间各科室启用手工医嘱单和申请单，恢复后2小时内补录。妥否，请批示。'
    ),
    office: '信息中心',
    daysAgo: 2
  },
  {
    ...createPaper(
      '关于组织全员心肺复苏考核的请示',
      '拟分四批对全院职工进行心肺复苏与除颤仪使用考核，不合格者两周内补考。'
    ),
    office: '护理部',
    daysAgo: 11,
    review: '同意，请避开门诊高峰时段。'
  }
]
