import type { Paper } from '../../papers'

export interface ProcessField {
  name: string
  kind?: 'date' | 'choice' | 'choices' | 'tick' | 'signOff'
  choices?: string[]
  maxLength?: number
  isOptional?: boolean
  /** The step at which the field is filled in; 0 is the start. */
  stepNumber?: number
}

export interface WorkflowProcess {
  id: string
  name: string
  category: string
  /** Name of each step after the start and the department that handles it; absent: the initiator's own. */
  steps: [name: string, department?: string][]
  fields: ProcessField[]
  /** A sample form, the title first. A number stands for a date so many days from the start. */
  exampleValues: (string | number)[]
  attachment?: Paper
}

export const categoryNames = { 1: '人事管理', 2: '医务管理', 3: '后勤保障' }

const createApprovalFields = (approverName: string, step: number): ProcessField[] => [
  { name: `${approverName}意见`, kind: 'choice', choices: ['同意', '不同意'], stepNumber: step },
  { name: `${approverName}签字`, kind: 'signOff', stepNumber: step }
]

export const processes: WorkflowProcess[] = [
  {
    id: '101',
    name: '外出学习申请',
    category: '1',
    steps: [['科室审核'], ['院领导审批', '院长办公室']],
    fields: [
      { name: '学习项目' },
      { name: '开始日期', kind: 'date' },
      { name: '结束日期', kind: 'date' },
      {
        name: '报销项目',
        kind: 'choices',
        choices: ['注册费', '交通费', '住宿费', '资料费'],
        isOptional: true
      },
      { name: '学习目的', maxLength: 200 },
      { name: '已安排代班', kind: 'tick', stepNumber: 1, isOptional: true },
      ...createApprovalFields('科室', 1),
      ...createApprovalFields('院领导', 2)
    ],
    exampleValues: [
      '全省急危重症诊疗进展学习班',
      12,
      14,
      '注册费,住宿费',
      '学习急危重症的早期识别与处置，返院后在科内作专题汇报。'
    ],
    attachment: {
      title: '学习班报到通知',
      paragraphs: [
        '全省急危重症诊疗进展学习班为期三天，授予省级继续医学教育学分5分。',
        '注册费每人800元，食宿统一安排，费用回原单位报销。请于开班前一日14时至20时凭本通知报到。'
      ]
    }
  },
  {
    id: '102',
    name: '请假申请',
    category: '1',
    steps: [['科室审核'], ['院领导审批', '院长办公室']],
    fields: [
      { name: '请假事由' },
      { name: '假别', kind: 'choice', choices: ['年休假', '事假', '病假', '婚假', '产假'] },
      { name: '开始日期', kind: 'date' },
      { name: '结束日期', kind: 'date' },
      { name: '工作交接', maxLength: 200, isOptional: true },
      ...createApprovalFields('科室', 1),
      ...createApprovalFields('院领导', 2)
    ],
    exampleValues: ['回乡探望父母', '1', 8, 10, '手头工作已交接，值班已与同事对调。']
  },
  {
    id: '201',
    name: '新技术准入申请',
    category: '2',
    steps: [['科室审核'], ['医务部审核', '医务部'], ['院领导审批', '院长办公室']],
    fields: [
      { name: '项目名称' },
      { name: '技术水平', kind: 'choice', choices: ['院内首次', '市内领先', '省内领先'] },
      { name: '拟开展日期', kind: 'date' },
      { name: '风险与预案', maxLength: 500 },
      ...createApprovalFields('科室', 1),
      ...createApprovalFields('医务部', 2),
      ...createApprovalFields('院领导', 3)
    ],
    exampleValues: [
      '超声引导下中长导管置入',
      '1',
      30,
      '可能出现穿刺点出血、静脉炎和导管相关血栓；操作者均已培训合格，并制定了处置流程。'
    ]
  },
  {
    id: '301',
    name: '设备维修申请',
    category: '3',
    steps: [['科室审核'], ['总务处办理', '总务处']],
    fields: [
      { name: '设备名称' },
      { name: '紧急程度', kind: 'choice', choices: ['一般', '紧急'] },
      { name: '故障描述', maxLength: 200 },
      ...createApprovalFields('科室', 1),
      { name: '维修日期', kind: 'date', stepNumber: 2 },
      { name: '维修记录', maxLength: 200, stepNumber: 2 }
    ],
    exampleValues: ['示教室投影仪', '1', '开机约十分钟后自动关机，影响业务学习。']
  }
]
