import { getActionUrl } from './actions'
import type { ServiceValue } from './serviceValue'
import { sendRequest, type CallingPage } from './request'

/** Names of pages in the usage log. */
export const usageLogNames = {
  BingRenList: '患者列表',
  BingChengList: '病程列表',
  ChangePassword: '修改密码',
  EmailSend: '发送邮件',
  EmailUserChoose: '选择收件人',
  Feedback: '意见反馈',
  CleanCache: '清除缓存',
  ForgetPassword: '忘记密码',
  JianChaList: '检查列表',
  JianChaDetial: '检查明细',
  JianYanList: '检验列表',
  JianYanDetial: '检验明细',
  JianYanQst: '检验趋势图',
  KeShiGk: '科室概况',
  MyMessage: '我的消息',
  MyTools: '医学工具',
  Register: '用户注册',
  ResetPatternLock: '重置手势密码',
  SetPatternLock: '设置手势密码',
  ShengMingTz: '生命体征',
  TongXunLu: '通讯录',
  UserMain: '个人中心',
  YiZhuList: '医嘱列表',
  OaNewsList_0: '院内资讯_院内公告',
  OaNewsList_1: '院内资讯_临床动态',
  OaNewsList_2: '院内资讯_院内文件',
  YuanNeiDetial: '院内资讯_文章详情',
  Recommend: '推荐好友',
  SlideNewsContainer: '轮播新闻',
  MedicalAdviceSet: '医学资讯_订阅',
  MedicalAdviceNewsXx: '医学资讯_文章详情',
  MedicalAdvice_1: '医学资讯_头条',
  MedicalAdvice_2: '医学资讯_资讯',
  MedicalAdvice_3: '医学资讯_学术',
  MedicalAdvice_4: '医学资讯_我的收藏',
  MedicalRecords_1: '典型病例_最新',
  MedicalRecords_2: '典型病例_病例库',
  MedicalRecords_3: '典型病例_我的收藏',
  MedicalRecords_4: '典型病例_病例详细',
  MedicalRecords_5: '典型病例_相关疾病',
  MedicalRecords_6: '典型病例_图片浏览',
  UserMess_0: '用户信息_首页',
  UserMess_1: '用户信息_修改头像',
  UserMess_2: '用户信息_修改昵称',
  UserMess_3: '用户信息_修改性别',
  UserMess_4: '用户信息_积分',
  ydzj_wl: '云门诊_网络病人',
  ydzj_mz: '云门诊_门诊病人'
} as const

/** Logs the use of a page. The page's loading indicator shows meanwhile; nothing waits for the answer. */
export function sendUsageLog(
  callingPage: CallingPage,
  moduleName: string | undefined,
  ...patientAndDepartment: ServiceValue[]
) {
  const [BingRenID, BingRenMC, KeShiDM, KeShiMC] = [0, 1, 2, 3].map(
    position => patientAndDepartment[position] || null
  )
  const params = { MoKuaiMC: moduleName, BingRenID, BingRenMC, KeShiDM, KeShiMC }
  // Shows the indicator of 'modal', but blocks no taps.
  const nonBlockingPage: CallingPage = {
    closed: false,
    showProgress: () => callingPage.showProgress({ modal: false }),
    hideProgress: () => callingPage.hideProgress()
  }
  sendRequest(nonBlockingPage, getActionUrl().moduleClickedLog, params, {
    progress: 'modal',
    hidesErrors: true
  })
}
