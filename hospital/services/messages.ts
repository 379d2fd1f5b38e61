import type { FlowButtonRecord, FlowMessageRecord } from '../../src/script/rows/home'
import { minuteText, timeText } from '../dates'
import { defineActions, type Context } from '../service'
import { criticalValuesOf, type CriticalValue } from '../world/record/criticalValues'
import type { Patient } from '../world/patient'
import { allWorkflowsWithSamplesFor } from '../world/office/workflows'
import { toReportRow } from '../world/record/labRows'

interface Message extends Omit<FlowMessageRecord, 'ShiJian'> {
  time: Date
}

type RecipientContext = Pick<Context, 'user' | 'institution' | 'now'>

const HOUR = 3_600_000
const PAGE_SIZE = 10

export default defineActions({
  'API_GongYongYW.svc': {
    GetXiaoXiList: ({ DangQianYe }, context) =>
      messagesFor(context).slice((DangQianYe - 1) * PAGE_SIZE, DangQianYe * PAGE_SIZE)
  }
})

/** The message flow of a member of staff, the newest first. */
function messagesFor(context: RecipientContext): FlowMessageRecord[] {
  const { user, institution, now } = context
  // Three departments give enough messages. Leaders, for example, may see all departments.
  const departments = user.communityId ? [] : user.visibleDepartments.slice(0, 3)
  const patients = institution.inpatients.filter(({ department }) => departments.includes(department))
  return [
    ...criticalValuesOf(patients, now).slice(0, 8).map(toCriticalMessage),
    ...createGlucoseMessages(patients, context),
    ...createOperationMessages(patients, context),
    ...createAdmissionMessages(patients, context),
    ...createApprovalReminder(context),
    ...createNotices(now).filter(
      ({ AnNiuList }) => !user.communityId || !AnNiuList?.some(({ AnNiuLJ }) => AnNiuLJ)
    )
  ]
    .filter(({ time }) => time <= now)
    .sort((a, b) => b.time.getTime() - a.time.getTime())
    .map(({ time, ...message }) => ({ ...message, ShiJian: minuteText(time) }))
}

const createButton = (AnNiuMC: string, pagePath: string, params?: unknown): FlowButtonRecord => ({
  AnNiuMC,
  AnNiuLJ: pagePath && `html/${pagePath}.html`,
  AnNiuCS: params ? JSON.stringify(params) : ''
})

const patientLabelOf = ({ department, bed, name }: Patient) => `${department.name}${bed}床 ${name}`

const patientParamsOf = ({ id, name, bed }: Patient) => ({
  BingRenID: id,
  BingRenXM: name,
  DangQianCW: bed
})
const createRecordButton = (patient: Patient) =>
  createButton('查看病历', 'Patient/InPatientDetail_win', patientParamsOf(patient))

function toCriticalMessage({ patient, report, result }: CriticalValue): Message {
  const reportHeader = toReportRow(patient, report)
  const reportParams = {
    index: 0,
    json: JSON.stringify([reportHeader]),
    title: `${patient.bed}床 ${patient.name} ${result.name}`
  }
  return {
    time: report.reportedAt,
    XiaoXiLB: '检验危急值',
    TuPian: 'icon-critical fontRed',
    XiaoXiBT: '检验危急值',
    LaiYuan: '检验科',
    XiaoXiNR: `${patientLabelOf(patient)}\n${result.name} ${result.text} ${result.unit}`,
    AnNiuList: [
      createButton('查看报告', 'Patient/JianYanInfo_win', reportParams),
      createRecordButton(patient)
    ]
  }
}

/** Critical values, measured at the bedside of diabetics. */
const createGlucoseMessages = (patients: Patient[], context: RecipientContext): Message[] =>
  patients
    .filter(({ problems }) => problems.some(({ illness }) => illness === '2型糖尿病'))
    .slice(0, 2)
    .map((patient, index) => ({
      time: new Date(context.now.getTime() - (index * 9 + 1.2) * HOUR),
      XiaoXiLB: '血糖危急值',
      TuPian: 'icon-droplet fontRed',
      XiaoXiBT: '血糖危急值',
      LaiYuan: '床旁血糖',
      XiaoXiNR: `${patientLabelOf(patient)}\n餐后2小时血糖 ${['24.6', '2.6'][index]} mmol/L`,
      AnNiuList: [createButton('处理', 'Patient/InPatientDetail_win', patientParamsOf(patient))]
    }))

const createOperationMessages = (patients: Patient[], context: RecipientContext): Message[] =>
  patients
    .filter(({ operation }) => {
      const timeUntilOperation = (operation?.date.getTime() ?? 0) - context.now.getTime()
      return timeUntilOperation > 0 && timeUntilOperation < 24 * HOUR
    })
    .slice(0, 3)
    .map((patient, index) => ({
      time: new Date(context.now.getTime() - (index * 2 + 3) * HOUR),
      XiaoXiLB: '手术通知',
      TuPian: 'icon-operation fontPurple',
      XiaoXiBT: '手术排期通知',
      LaiYuan: '麻醉手术科',
      XiaoXiNR: `${patientLabelOf(patient)}\n${patient.operation!.name}，${timeText(patient.operation!.date).slice(5, 16)}`,
      AnNiuList: [createRecordButton(patient), createButton('手术安排', 'Patient/MingRiSSBR_win')]
    }))

const createAdmissionMessages = (patients: Patient[], context: RecipientContext): Message[] =>
  patients
    .filter(({ doctor, resident }) => [doctor, resident].includes(context.user))
    .sort((a, b) => b.admittedAt.getTime() - a.admittedAt.getTime())
    .slice(0, 4)
    .map(patient => ({
      time: patient.admittedAt,
      XiaoXiLB: '入院通知',
      TuPian: 'icon-admission fontBlue',
      XiaoXiBT: '新病人入院',
      LaiYuan: '住院登记处',
      XiaoXiNR: `${patientLabelOf(patient)}，${patient.sex}，${patient.age}\n${patient.complaint}`,
      AnNiuList: [
        createRecordButton(patient),
        createButton('写病历', 'GongYong/Base_win', {
          frameName: '../Patient/AddBingLi_frm',
          title: `${patient.name}${patient.bed}(病历)`,
          rightTitle: '完成',
          allowEdit: true,
          data: {},
          ...patientParamsOf(patient)
        }),
        createButton('会诊申请', 'MyCustom/HuiZhen_win', { title: '会诊申请' })
      ]
    }))

/** Returns a reminder as long as workflows wait for the user. */
function createApprovalReminder({ institution, user, now }: RecipientContext): Message[] {
  if (user.communityId) return []
  const waitingWorkflows = allWorkflowsWithSamplesFor(institution, user).filter(({ handlers }) =>
    handlers.includes(user)
  )
  if (!waitingWorkflows.length) return []
  const oldestStart = new Date(Math.min(...waitingWorkflows.map(({ history }) => history[0].time.getTime())))
  return [
    {
      time: new Date(now.getTime() - 0.4 * HOUR),
      XiaoXiLB: '审批提醒',
      TuPian: 'icon-workflow fontOrange',
      XiaoXiBT: '待办审批',
      LaiYuan: 'OA办公',
      XiaoXiNR: `您有${waitingWorkflows.length}项审批等待处理，最早一项提交于${oldestStart.getMonth() + 1}月${oldestStart.getDate()}日。`,
      AnNiuList: [createButton('去审批', 'MyCustom/WorkFlowListContainer')]
    }
  ]
}

/** Notices for everybody. Some open a page, some have no button, and one has more buttons than fit on a card. */
function createNotices(now: Date): Message[] {
  const createNotice = (
    hoursAgo: number,
    XiaoXiLB: string,
    TuPian: string,
    LaiYuan: string,
    [XiaoXiBT, XiaoXiNR]: [string, string],
    ...AnNiuList: FlowButtonRecord[]
  ) => ({
    time: new Date(now.getTime() - hoursAgo * HOUR),
    XiaoXiLB,
    TuPian,
    XiaoXiBT,
    LaiYuan,
    XiaoXiNR,
    AnNiuList
  })
  const createArticleButton = (ID: string, BiaoTi: string) =>
    createButton('阅读全文', 'YuanNeiZiXun/YuanNeiDetail_win', { ID, BiaoTi })
  const createChoiceButton = (name: string) => createButton(name, '')
  return [
    createNotice(
      5,
      '院内资讯',
      'icon-news fontCyan',
      '医务科',
      ['胸痛中心全天候开放急诊介入', '院前急救与导管室实现心电图实时传输，患者可绕行急诊直达导管室。'],
      createArticleButton('3', '胸痛中心全天候开放急诊介入')
    ),
    createNotice(
      26,
      '院内资讯',
      'icon-news fontCyan',
      '预防保健科',
      ['冬季流感防治与职工疫苗接种', '职工流感疫苗接种工作日8:00至11:30进行，请携带工作证。'],
      createArticleButton('1', '冬季流感防治与职工疫苗接种')
    ),
    createNotice(7, '后勤通知', 'icon-notice fontGrey', '后勤保障部', [
      '电梯检修',
      '今晚22:00至次日5:00住院楼3号电梯停运，转运病人请使用1号、2号电梯。'
    ]),
    createNotice(
      30,
      '满意度调查',
      'icon-quiz fontGreen',
      '工会',
      ['食堂满意度调查', '您对本月职工食堂的饭菜满意吗？'],
      ...['非常满意', '满意', '一般', '不满意'].map(createChoiceButton)
    ),
    createNotice(
      49,
      '培训通知',
      'icon-school fontIndigo',
      '科教科',
      ['全员心肺复苏培训安排', '每周三14:30在技能中心举行，两年内未通过考核者请优先报名。'],
      createArticleButton('2', '全员心肺复苏培训安排')
    ),
    createNotice(73, '排班通知', 'icon-duty fontBlue', '医务科', [
      '下月值班表已发布',
      '请核对本人班次，调班申请于本周五前提交。'
    ])
  ]
}
