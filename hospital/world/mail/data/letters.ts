import type { MailFolder } from '../../../../src/script/rows/mail'
import type { Paper } from '../../papers'

/** A mail that everybody has from the start. */
export interface SampleMail {
  box: MailFolder
  hoursAgo: number
  /** The department whose first member wrote the mail or gets it. */
  other: string
  subject: string
  body: string
  isPayroll?: true
  /** By the name that the mail shows: a paper, or the path of a sample file. */
  files?: Record<string, Paper | string>
}

const meetingMinutes: Paper = {
  title: '医疗质量与安全管理委员会会议纪要',
  paragraphs: [
    '地点：行政楼三楼第一会议室',
    '参会：各临床、医技科室主任及护士长',
    '一、上月质量指标通报',
    '全院平均住院日7.6天，较上月缩短0.2天；住院患者抗菌药物使用强度36.8 DDDs，符合控制目标；出院病历三日归档率94.2%。',
    '二、危急值管理',
    '抽查危急值记录120份，其中6份未在病程中记录处置经过。各科室须在接到危急值后30分钟内处置，6小时内完成病程记录。',
    '三、静脉血栓栓塞症防治',
    '入院24小时内风险评估率为91%。中高危患者须同时评估出血风险，并落实基础、机械或药物预防措施。',
    '四、会议决定',
    '1. 医务部本月开展围手术期管理专项检查。',
    '2. 药学部每周反馈碳青霉烯类药物的使用情况。',
    '3. 信息中心在移动端上线危急值确认提醒。',
    '4. 各科室于下周五前提交整改措施。',
    '五、下次会议',
    '下月第二周周三召开，由急诊医学科、重症医学科汇报整改情况。'
  ]
}

const correctionGuide: Paper = {
  title: '科室整改措施填写说明',
  paragraphs: [
    '一、列出问题及涉及的病案号。',
    '二、写明原因、措施、责任人和完成时间。',
    '三、经科主任签字后交医务部。'
  ]
}

const payslipRowsMarkup = Object.entries({
  岗位工资: '3,860.00',
  薪级工资: '1,742.00',
  绩效工资: '9,315.50',
  夜班津贴: '720.00',
  社保及公积金: '-3,204.60',
  个人所得税: '-386.20',
  实发合计: '12,046.70'
})
  .map(([item, amount]) => `<tr><td>${item}</td><td style="text-align:right">${amount}</td></tr>`)
  .join('')

export const sampleMails: SampleMail[] = [
  {
    box: 'sj',
    hoursAgo: 0.7,
    other: '医务部',
    subject: '医疗质量与安全管理委员会会议纪要及整改要求',
    body: '<p>各位同事：</p><p>现将本月会议纪要发给大家，请对照检查，并于<b>下周五前</b>提交整改措施。</p><p>医务部</p>',
    files: { '会议纪要.pdf': meetingMinutes, '整改措施填写说明.txt': correctionGuide }
  },
  {
    box: 'sj',
    hoursAgo: 5,
    other: '财务部',
    subject: '上月工资条',
    body: `<p>您上月的工资明细如下（元），如有疑问请联系财务部。</p><table style="width:100%">${payslipRowsMarkup}</table>`,
    isPayroll: true
  },
  {
    box: 'sj',
    hoursAgo: 27,
    other: '总务处',
    subject: '住院楼消防疏散演练通知',
    body: '本周四15:00进行消防疏散演练。\n请各病区按附图路线撤离，不要乘坐电梯。\n\n卧床患者不参加演练。',
    files: { '疏散路线图.png': 'files/mail/escape.png' }
  },
  {
    box: 'sj',
    hoursAgo: 52,
    other: '药学部',
    subject: '部分药品临时缺货',
    body: '<p>注射用头孢唑林钠（1g）预计缺货一周，围手术期预防用药可改用头孢呋辛钠。</p>'
  },
  {
    box: 'sj',
    hoursAgo: 120,
    other: '信息中心',
    subject: '周日凌晨系统维护',
    body: '<p>周日1:00至3:00医嘱系统暂停使用，期间请启用纸质医嘱单。</p>'
  },
  {
    box: 'fj',
    hoursAgo: 30,
    other: '医务部',
    subject: '下月调班申请',
    body: '因参加学术会议，申请将下月12日的夜班调至15日，已与同组医生商定。'
  },
  { box: 'cg', hoursAgo: 75, other: '人力资源部', subject: '进修申请', body: '拟于明年三月外出进修半年，' },
  {
    box: 'sc',
    hoursAgo: 200,
    other: '总务处',
    subject: '地下车库清洗通知',
    body: '本周六清洗地下车库，请将车辆停放在地面停车场。'
  }
]
