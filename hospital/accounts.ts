import { hospitalIds, defaultHospitalId } from './institutions'
import type { Sex } from './world/people'

/** A sample user, who takes the place of the member of staff with this department, post and title. */
export interface Account {
  phone: string
  hospitalId: string
  /** The role, and what is special about this account. */
  role: string
  department: string
  post?: string
  title: string
  name?: string
  sex?: Sex
  /** The app asks for it beside the SMS code and at every start, but not at the first sign-in on a phone. */
  password?: string
  /** The community clinic that the person works for. */
  communityId?: string
}

const defaultHospitalAccounts = [
  {
    phone: '13811111111',
    role: '病区医生',
    department: '心血管内科',
    title: '主治医师',
    name: '林知远',
    sex: '男'
  },
  {
    phone: '13822222222',
    role: '门诊医生',
    department: '全科医学科',
    title: '副主任医师',
    name: '沈若兰',
    sex: '女'
  },
  {
    phone: '13833333333',
    role: '科主任',
    department: '心血管内科',
    post: '科主任',
    title: '主任医师',
    name: '顾明哲',
    sex: '男'
  },
  {
    phone: '13844444444',
    role: '院长',
    department: '院长办公室',
    post: '院长',
    title: '主任医师',
    name: '方静宜',
    sex: '女'
  },
  {
    phone: '13855555555',
    role: '社区医生',
    department: '全科医学科',
    title: '主治医师',
    name: '何小满',
    sex: '女',
    communityId: '9101'
  },
  {
    phone: '13866666666',
    role: '病区医生，登录密码 123456',
    department: '普外科',
    title: '主治医师',
    name: '梁书恒',
    sex: '男',
    password: '123456'
  }
] satisfies Omit<Account, 'hospitalId'>[]

/** Ward doctors whom the server prints when it starts. Every other hospital has a ward doctor too. */
const roleByHospitalId: Record<string, string> = {
  '0009': '病区医生，两个院区，也在北湖分院执业',
  '0011': '病区医生，院外使用患者数据须审批',
  '0004': '病区医生，抗生素审批可选拒绝理由',
  '6012': '病区医生，抗生素两级审批',
  '2002': '病区医生，云门诊须电子签名',
  '2016': '病区医生，互联网医院只用聊天问诊',
  '3020': '病区医生，签名证书由服务端保管，文档只能预览',
  '7003': '病区医生，字段加密',
  '8002': '病区医生，可查看全院患者'
}

const wardDoctorFields = { role: '病区医生', department: '心血管内科', title: '主治医师' }

/** The number of a hospital's ward doctor is 138 and the hospital's code in eight digits. */
const wardDoctorPhone = (hospitalId: string) => `138${hospitalId.padStart(8, '0')}`

export const accounts: Account[] = [
  ...defaultHospitalAccounts.map(account => ({ ...account, hospitalId: defaultHospitalId })),
  ...hospitalIds
    .filter(hospitalId => hospitalId !== defaultHospitalId)
    .map(hospitalId => ({
      ...wardDoctorFields,
      hospitalId,
      phone: wardDoctorPhone(hospitalId),
      role: roleByHospitalId[hospitalId] ?? wardDoctorFields.role
    })),
  {
    ...wardDoctorFields,
    hospitalId: '0010',
    phone: wardDoctorPhone('0009'),
    department: '呼吸与危重症医学科'
  },
  {
    phone: '13877777777',
    hospitalId: '0010',
    role: '社区医生，只有一家上级医院',
    department: '全科医学科',
    title: '主治医师',
    communityId: '9102'
  }
]

/** Opens everybody's payroll mail. */
export const payrollPassword = '888888'

/** Accounts that the server prints, because they show what the app can do. */
export const printedAccounts = accounts.filter(
  ({ hospitalId, role, communityId }) =>
    hospitalId === defaultHospitalId || communityId || role === roleByHospitalId[hospitalId]
)
