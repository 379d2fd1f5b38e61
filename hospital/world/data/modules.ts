import type { ModuleCategory } from '../../../src/script/rows/home'

/** Code, name, address, icon and who may use it: categories and posts of staff, "全部" for everybody. */
type ModuleRow = [code: string, name: string, address: string, icon: string, users: string]

/** Pages outside the folder MyCustom are named by their path. */
const pathOf = (page: string) => `html/${page}.html`

/** Every module of the app. Leaders of the hospital have them all. */
export const modules: Record<ModuleCategory, ModuleRow[]> = {
  临床服务: [
    ['N30', '会诊病人', pathOf('Patient/HuiZhenBRList_win'), 'icon-consult fontBlue', '医生'],
    ['N32', '手术安排', pathOf('Patient/MingRiSSBR_win'), 'icon-operation fontPurple', '医生 护士'],
    ['N35', '危急值', pathOf('WeiJiZhi/WeiJiZhiList_win'), 'icon-critical fontRed', '医生 护士'],
    ['N27', '危急值通知', pathOf('WeiJiZhi/WeiJiZhi_win'), 'icon-bell fontRed', '医生 护士'],
    ['N41', '云门诊', pathOf('YiDongZj/ydzj_BingRenList_win'), 'icon-clinic fontCyan', '医生'],
    ['N26', '全景视图', pathOf('Patient/360View_win'), 'icon-monitor fontIndigo', '医生'],
    ['N36', '语音病历', pathOf('Patient/AddBingLiBR_win'), 'icon-microphone fontGreen', '医生'],
    ['N37', '查房病历', pathOf('Patient/AddBingLiBR_win'), 'icon-notes fontOrange', '医生'],
    ['N44', '电子开单', pathOf('DianZiKD/DianZiKD_win'), 'icon-order fontBlue', '医生'],
    ['N21', '抗生素审批', pathOf('Message/KangShengSuList_win'), 'icon-antibiotic fontOrange', '医生'],
    ['N31', 'MDT会诊', pathOf('Patient/MDTHuiZhen_win'), 'icon-team fontIndigo', '医生'],
    ['N46', '会诊申请', 'HuiZhen_win', 'icon-invite fontCyan', '医生'],
    ['N33', '手术病人', pathOf('Patient/ShouShuBRList_win'), 'icon-emergency fontPurple', '医生 护士'],
    ['N38', '授权病人', pathOf('Patient/ShouQuanBRList_win'), 'icon-key fontGreen', '医生'],
    ['N42', '门诊接诊', pathOf('YiDongZj/ydzj_BingRenListMZ_win'), 'icon-stethoscope fontBlue', '医生'],
    ['N43', '移动诊间', pathOf('YiDongZj/Main_win'), 'icon-mobile fontCyan', '医生'],
    ['N28', '门诊全景', pathOf('Patient/360View_win'), 'icon-overview fontGreen', '医生'],
    ['N29', '住院全景', pathOf('Patient/360View_win'), 'icon-timeline fontPurple', '医生'],
    ['N47', '专病视图', pathOf('Patient/360View_win'), 'icon-brain fontPink', '医生'],
    ['N39', '决策支持', pathOf('Patient/JueCeZC_win'), 'icon-idea fontOrange', '医生'],
    ['N40', '睡眠管理', pathOf('Patient/ShuiMianGL_win'), 'icon-sleep fontIndigo', '医生 护士']
  ],
  日常业务: [
    ['N52', '近月出院', pathOf('Patient/ChuYuanBRList_win'), 'icon-discharged fontGreen', '医生 护士'],
    [
      'N63',
      '我的患者',
      pathOf('HuanZheGL/MyPatient/NewMyPatientList_win'),
      'icon-favourites fontPink',
      '医生'
    ],
    ['N64', '随访计划', pathOf('SuiFangGL/SuiFangJH_win'), 'icon-followup fontOrange', '医生'],
    ['N65', '患者通知', pathOf('XiaoXiGL/XiaoXiZX_win'), 'icon-speaker fontBlue', '医生 护士'],
    ['N50', '住院病人', pathOf('BingRenXx/ZhuYuanBR_win'), 'icon-patient1 fontBlue', '医生 护士'],
    ['N51', '患者列表', pathOf('BingRenXx/BingRenListContainer'), 'icon-list fontCyan', '医生 护士'],
    ['N53', '出院查询', pathOf('Patient/ChuYuanBRCX_win'), 'icon-find-patient fontIndigo', '医生 护士'],
    ['N54', '门诊病人', pathOf('Patient/MenZhenBR_win'), 'icon-outpatient fontOrange', '医生'],
    ['N55', '24h入院', '24hRuYuanBRContainer', 'icon-24h fontBlue', '医生 护士'],
    ['N56', '明日出院', 'ChuYuanBR_win', 'icon-leaving fontGreen', '医生 护士'],
    ['N57', '预约入院', 'YuYueBR_win', 'icon-booked fontCyan', '医生 护士'],
    ['N58', '危重病人', 'WeiZhongBR_win', 'icon-heartbeat fontRed', '医生 护士'],
    ['N59', '危重交接班', 'WeiZhongBRJJB_win', 'icon-handover fontOrange', '医生 护士'],
    ['N60', '死亡病人', 'SiWangBR_win', 'icon-deceased fontGrey', '科主任 护士长'],
    ['N61', '超30天在院', 'ZaiYuan30TYSBR_win', 'icon-long-stay fontPurple', '科主任 护士长'],
    ['N62', '抗菌药送检', pathOf('Patient/ChuYuanBRKJYW_win'), 'icon-culture fontPurple', '科主任 护士长'],
    ['N48', '护士上门', pathOf('Patient/HuShiSM'), 'icon-nurse fontPink', '护士'],
    ['N49', '家庭服务', pathOf('Patient/JiaTingFW'), 'icon-my-stays fontGreen', '护士'],
    ['N66', '值班信息', 'ZhiBanXXListContainer', 'icon-duty fontIndigo', '全部'],
    ['N67', '专家门诊', 'ZhuanJiaMZYLB_win', 'icon-expert fontOrange', '全部'],
    ['N68', '消息中心', pathOf('Message/MessageMain_win'), 'icon-messages fontBlue', '全部'],
    ['N14', '注册审核', pathOf('Login/RegisterCheck_win'), 'icon-register fontGreen', '科主任 护士长 主任'],
    ['N69', '数据审批', pathOf('DrUnion/NewZY/ShuJuSP'), 'icon-shield fontRed', '科主任']
  ],
  知识库: [
    ['N01', '医学资讯', pathOf('YiXueZiXun/yxzx_Main_win'), 'icon-news fontBlue', '全部'],
    ['N02', '院内资讯', pathOf('YuanNeiZiXun/YuanNeiZiXun_win'), 'icon-hospital fontCyan', '全部'],
    [
      'N04',
      '典型病例',
      pathOf('MedicalRecords/MedicalRecordsContainer'),
      'icon-cases fontPurple',
      '医生 护士 医技'
    ],
    ['N03', '医学计算', pathOf('YxTools/ToolsMain'), 'icon-calculator fontOrange', '医生 护士 医技'],
    ['N05', '药品手册', 'YaoPinZd_win', 'icon-medicine fontGreen', '医生 护士 医技'],
    ['N06', '在线考试', 'KaoShiFLList_win', 'icon-quiz fontRed', '全部'],
    ['N08', '答题记录', 'FenShuCK_win', 'icon-score fontIndigo', '全部']
  ],
  OA办公: [
    ['C05', '工作审批', 'WorkFlowListContainer', 'icon-workflow fontOrange', '全部'],
    ['N07', '我的邮件', pathOf('Email/EmailContainer'), 'icon-mail fontBlue', '全部'],
    ['N23', '移动签名', pathOf('YiDongQM/YiDongQMList_win'), 'icon-sign fontPurple', '医生 科主任 主任'],
    ['C07', '会议预约', 'HuiYiListContainer', 'icon-meeting fontCyan', '全部'],
    ['C06', '公文审阅', 'WorkFlowList_win', 'icon-official fontRed', '科主任 护士长 主任'],
    ['C10', '红头文件', 'HongTouWJ_win', 'icon-notice fontRed', '全部'],
    ['C08', '业务文档', 'yewu_FileListContainer', 'icon-documents fontOrange', '全部'],
    ['C09', '文档索引', 'DataIndex_win', 'icon-index fontGreen', '全部'],
    ['C11', '病历复印', 'BingLiFYSHList_win', 'icon-copy fontIndigo', '行政'],
    ['C33', '旧版手册', '{hospital}files/handbook.html', 'icon-book fontGrey', '全部'],
    ['C12', '党建园地', 'DangJianYDContainer', 'icon-flag fontRed', '全部'],
    ['C13', '党务公开', 'DangJianYD', 'icon-building fontOrange', '全部'],
    ['C14', '员工手册', '{hospital}files/handbook.html', 'icon-book fontGreen', '全部']
  ],
  运营分析: [
    ['C01', '院长日报', 'ReportYZMainContainer', 'icon-report fontBlue', '院长'],
    ['C03', '科室日报', 'ReportKSMainContainer', 'icon-statistics fontGreen', '科主任 护士长'],
    ['C21', '科室概况', 'KeShiGkContainer', 'icon-department fontBlue', '科主任 护士长'],
    ['C16', '病区动态', 'BingQuDTContainer', 'icon-ward fontCyan', '科主任 护士长'],
    ['C15', '床位使用', 'ChuangWeiShiYongContainer', 'icon-beds fontPurple', '科主任 护士长'],
    ['C17', '科室床位', 'KeShiCWDT_win', 'icon-table fontIndigo', '科主任 护士长'],
    ['C18', '空床情况', 'KongChuangQK_win', 'icon-free-bed fontGreen', '科主任 护士长'],
    ['C04', '医疗业务', pathOf('YunYingFX/YiLiaoYWSJ_win'), 'icon-chart fontOrange', '院长'],
    ['C02', '运营概况', 'YunYing', 'icon-dashboard fontBlue', '院长'],
    ['C19', '全院动态', 'QuanYuanDT_win', 'icon-pulse fontRed', '院长'],
    ['C20', '今日动态', 'JinRiDT_win', 'icon-today fontCyan', '院长'],
    ['C23', '今日挂号', 'GuaHaoTjContainer', 'icon-ticket fontOrange', '院长'],
    ['C24', '设备工作量', pathOf('YunYingFX/KeShiKJYWSYKD_win'), 'icon-device fontGreen', '院长'],
    ['C25', '驾驶舱', pathOf('YunYingFX/JiaShiCang_win'), 'icon-gauge fontPurple', '院长'],
    ['C26', '大型设备', pathOf('YunYingFX/DaXingYQSBYXL_win'), 'icon-radiation fontIndigo', '院长'],
    ['C27', '移动BI', pathOf('YunYingFX/YiDongBI_win'), 'icon-chart-pie fontPink', '院长'],
    ['C28', '医共体', pathOf('YunYingFX/YiGongTCX_win'), 'icon-map fontGreen', '院长'],
    ['C29', '院长查询', pathOf('YunYingFX/YuanZhangCX_win'), 'icon-query fontBlue', '院长'],
    ['C30', 'DRG分析', pathOf('Patient/DrgView_win'), 'icon-chart-line fontRed', '科主任'],
    ['C31', '国考手术', pathOf('Patient/GongLiMingRiSSBR_win'), 'icon-grade fontOrange', '科主任'],
    ['C32', '公立手术', pathOf('Patient/GongLiShouShuBRList_win'), 'icon-surgery-list fontPurple', '科主任'],
    ['C22', '我的定制', 'YunYingContainer', 'icon-custom fontGrey', '院长']
  ],
  医联体: [
    ['U01', '医联体患者', pathOf('DrUnion/NewBR/NewMyPatientList_win'), 'icon-union fontBlue', '医生'],
    ['U02', '预约挂号', pathOf('DrUnion/NewBR/MyPatientListContainer'), 'icon-calendar fontGreen', '医生'],
    ['U03', '预约检查', pathOf('DrUnion/NewBR/MyPatientListContainer'), 'icon-lab fontPurple', '医生'],
    ['U05', '住院申请', pathOf('DrUnion/NewBR/MyPatientListContainer'), 'icon-admission fontOrange', '医生'],
    ['U06', '会诊申请', pathOf('DrUnion/NewBR/MyPatientListContainer'), 'icon-doctors fontCyan', '医生'],
    ['U04', '医联体资讯', pathOf('DrUnion/NewGY/ZiXunListContainer'), 'icon-broadcast fontRed', '全部'],
    ['U07', '我的挂号', pathOf('DrUnion/NewMZ/MyGuaHaoYyList'), 'icon-my-visits fontGreen', '医生'],
    ['U08', '我的检查', pathOf('DrUnion/NewJC/MyJianChaYyList'), 'icon-scan fontPurple', '医生'],
    ['U09', '我的住院', pathOf('DrUnion/NewZY/MyZhuYuanYyList'), 'icon-my-stays fontOrange', '医生'],
    ['U10', '检查记录', pathOf('DrUnion/NewBR/BingRenJCJLContainer'), 'icon-record fontIndigo', '医生'],
    ['U11', '挂号纪录', pathOf('DrUnion/NewBR/BingRenMZJLContainer'), 'icon-history fontBlue', '医生'],
    ['U12', '住院记录', pathOf('DrUnion/NewBR/BingRenZYJLContainer'), 'icon-archive fontCyan', '医生'],
    ['U13', '住院审核', pathOf('DrUnion/NewZY/InHospitalCheck_win'), 'icon-approve fontGreen', '医生'],
    ['U14', '转诊接收', pathOf('DrUnion/NewZY/InHospitalRecieve_win'), 'icon-receive fontBlue', '医生'],
    ['U15', '院内转诊', pathOf('DrUnion/NewZY/InHospitalTransfer_win'), 'icon-referral fontOrange', '医生'],
    ['U16', '上下转病历', pathOf('DrUnion/NewBR/XiaZhuanBLLBContainer'), 'icon-transfer fontPurple', '医生'],
    ['U20', '转诊咨询', pathOf('Patient/ZhuanZZiXun_win'), 'icon-question fontCyan', '医生'],
    ['U21', '在线帮助', pathOf('Patient/ZaiXianBZDetail_win'), 'icon-help fontPink', '医生'],
    ['U17', '医联体消息', pathOf('DrUnion/NewGY/MainMyMessageContainer'), 'icon-inbox fontIndigo', '医生'],
    ['U18', '危急值消息', pathOf('DrUnion/NewGY/WeijizhiMessContainer'), 'icon-warning fontRed', '医生'],
    ['U19', '医联体统计', pathOf('DrUnion/NewGY/ShuJuTJ_win'), 'icon-volume-chart fontGreen', '医生']
  ]
}

export const disabledModuleCodes = ['C33']

/** Codes of the first modules, by post or category. The home page shows them to users who have chosen none. */
export const defaultModuleCodes: Record<string, string[]> = {
  医生: 'N35 N30 N32 N41 N26 N36 C05 N07 N23 N01 N05'.split(' '),
  护士: 'N35 N52 N58 N59 N32 C05 N07 N66 N05 N03 N01'.split(' '),
  医技: 'C05 N07 C07 C08 N66 N05 N03 N04 N01 N02 N06'.split(' '),
  行政: 'C05 N07 C07 C10 C08 N66 N02 N01 C11 N67 C12'.split(' '),
  科主任: 'N35 C03 C16 N30 N32 N21 C05 N23 N14 N07 C15'.split(' '),
  院长: 'C01 C19 C25 C04 C20 C26 C15 C05 C06 N23 N07 N14'.split(' ')
}
