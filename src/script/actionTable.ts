// Every action of the service by the key that pages use. Most addresses are a base, a prefix and the key.

// prettier-ignore
export const actionGroups = [
  { base: 'main', prefix: 'API_GongYongYW.svc/', keys: [
    'GetYiDongBIUrl', 'GetJiaShiCangUrl', 'GetYiJiKSGZL', 'GetShouShuDJList', 'GetSiWangBRList',
    'GetWeiZhongBRJJBList', 'GetZaiYuan30TYSBRList', 'GetShouShuTJ', 'GetShouShuDJTJList',
    'GetDaXingYQSBYXL', 'GetKeShiKJYWSY_KD', 'GetBingLiLXList', 'SaveBingLiYY', 'GetBingLiYYList',
    'DeleteBingLi', 'GetJianYanWJZLSList', 'GetJianChaWJZLSList', 'GetMoKuaiDZList', 'SaveMoKuaiDZ',
    'GetYongHuSHList', 'SaveYongHuSH', 'GetYongHuGZL', 'GetYongHuGRXX', 'GetWeiJiZhiList', 'GetDangWuLB',
    'GetDangWuXX', 'GetBingQuDTList', 'GetKongChuangQKList', 'GetWeiZhongBRList', 'GetYuYueBRList',
    'GetChuYuanBRList', 'GetKeShiCWDTList', 'GetZhiBanLB', 'GetZhiBanXX', 'GetXiTongTZList',
    'GetXiTongTZMX', 'SaveHuiZhenSQD', 'GetHuiZhenSQD', 'UpdateHuiZhenDan', 'GetHuiZhenList',
    'GetXiaoXiList', 'UpdateXiaoXiZT', 'CancelXiaoXiSC', 'GetXiaoXiListByID', 'GetXiaoXiNList',
    'GetHongTouWJ', 'GetTiMuList', 'GetTiMuLXList', 'SaveKaoShi', 'GetKaoShiJGList', 'GetYLTXiTongXXTSJL',
    'GetYLTZhenDuanKu', 'BingRenGZCZ', 'GetWenDangList', 'GetWenDangML', 'GetWenDang', 'GetWenDangTPList',
    'GetGongWenSYNR', 'GetGongWenSYList', 'SaveGongWenSY', 'GetGongWenSYFJList', 'GetYiLiaoYWSJ_MZ',
    'GetGongLiSSList', 'GetYiLiaoYWSJ_ZY', 'GetYiLiaoYWSJ_SS', 'GetYongYaoSMFLDL', 'GetYongYaoSMFLXL',
    'GetYaoPinList', 'GetYaoPinXQ', 'SaveYongHuGRXX', 'GetBingLiFYSQList', 'SaveBingLiFYSQ',
    'GetYiDongQMList', 'SaveYiDongQM', 'AddHBCACert', 'DownloadHBCACert', 'GetMyCA', 'DelayHBCACert',
    'DisposeHBCACert', 'SetHBCAPassword'
  ] },
  { base: 'main', prefix: 'API_BingRenYW.svc/', keys: [
    'GetChuangWeiSYMX', 'Get360ViewUrl', 'GetDangRiZYBRList', 'GetMingRiSSBRList', 'GetShouQuanBRList',
    'SaveXueTangXNBQBR', 'GetHuiZhenBRList', 'GetBingChengList', 'GetYongHuKS', 'GetShouShuShiZDList',
    'GetChuangWeiSYL', 'GetJianChaBGMX', 'GetJianChaBG', 'GetZhuYuanBRList', 'GetZhuYuanBRLSList',
    'GetChuYuanBrList', 'GetZhuYuanBRXX', 'GetJianYanBGMX', 'GetJianYanBG', 'GetJianYanBGMXFW',
    'GetYiZhuXX', 'GetTiZhenXX', 'GetTiZhenSJQSSJ', 'GetTongXunLu', 'GetBingChengNR', 'GetYouJianList',
    'GetYouJianNR', 'SendYouJian', 'SendYouJianWithFJ', 'GetKeShiGK', 'GetHuLiJLYM', 'GetHuLiJLTP',
    'GetZhuanZhenD', 'GetMoKuaiQXList', 'GetYunYingXiangXX', 'GetKangShengSSJTJ', 'GetYongHuJBXX',
    'GetYongHuXX', 'GetTongXunLYQ', 'GetTongXunLKS', 'GetTongXunLKSRY', 'YLTGetJianYanBG',
    'YLTGetJianChaBG', 'YLTGetJianChaBGMX', 'YLTGetJianYanBGMX', 'YLTGetJianYanBGMXFW',
    'GetZhenLiaoZList', 'CancelXiaZhuanBL', 'GetShenPiNR', 'GetShenPiList', 'GetShenPiLS', 'SaveShenPi',
    'GetShenPiLC', 'GetFaQiLXList', 'GetFaQiLCList', 'GetFaQiLCNR', 'SaveFaQiLC', 'GetFaQiLCDCL',
    'GetChaKanFJ', 'XiaZhuanBL', 'GetXiaZhuanBLLB', 'GetHuiYiShiList', 'AddHuiYi', 'GetHuiYiQK',
    'GetHuiYiList', 'GetHuiYiDetail', 'DeleteHuiYi', 'EditHuiYi', 'GetYuanZhangReportMain',
    'GetYuanZhangReportQYYSRFX', 'GetKeShiReportMain', 'GetYuanZhangReportMZGHRC',
    'GetYuanZhangReportMZSRFX', 'GetYuanZhangReportMZYZB', 'GetYuanZhangReportZYCRYFX',
    'GetYuanZhangReportZYSRFX', 'GetYuanZhangReportZYSSQK', 'GetYuanZhangReportZYYZB',
    'GetYuanZhangReportMZKSXQ', 'GetYuanZhangReportZYKSXQ', 'GetYuanZhangReportZYKSCRYXQ',
    'GetJinRiDTList', 'GetHuiZhenXXList', 'SaveYYHuiZhenSQD', 'GetYYHuiZhenSQD', 'UpdateHuiZhenXX',
    'GetHuiZhenJLList', 'CancelHuiZhenXX', 'SaveHuiZhenXX', 'GetQuanYuanDTList', 'GetQuanYuanDTMX',
    'GetYouXiangMM', 'UpdateJianYanWJZFK', 'UpdateJianChaWJZFK', 'GetKangShengSSPList',
    'GetKangShengSSPJJYYList', 'UpdateKangShengSSP', 'GetBingRenBZList', 'SaveBingRenBZ',
    'DeleteBingRenBZ', 'UploadBingRenBZFJ', 'DeleteBingRenBZFJ', 'GetChuYuanBRCX', 'GetZhuanZhenDanURL',
    'GetMDTList', 'GetMDTXQ', 'UpdateMDTSP', 'GetZhiLiaoJG', 'GetZhiLiaoJGXQ', 'GetLiangBiaoJG',
    'GetLiangBiaoJGXQ'
  ] },
  { base: 'main', prefix: 'Dashboard/', keys: [
    'GetChargeUnion'
  ] },
  { base: 'main', prefix: 'API_YiXueZX.svc/', keys: [
    'GetZiXunDYLB', 'GetJinRiTTLB', 'GetZiXunNR', 'ExistShouCangXX', 'SaveShouCangNR', 'CancelShouCangNR',
    'GetShouCangLB', 'GetKeShiDY', 'SaveXueKeDY', 'CancelXueKeDY', 'SaveZiXunDY', 'CancelZiXunDY',
    'GetXueShuLB', 'GetZiXunLB', 'SaveYiXueGJSC', 'CancelYiXueGJSC', 'GetYiXueGJSCLB'
  ] },
  { base: 'main', prefix: 'API_YongHuGL.svc/', keys: [
    'GetYanZhengMa', 'GetRongYunToken', 'YongHuDL', 'YongHuEJDL', 'YongHuZC', 'GetZhuCeYYList',
    'SaveJiGuangToken', 'ExistDengLuZT', 'YongHuTC', 'UpdateYongHuXX', 'GetJiFenXXXX', 'GetYongHuJY',
    'SaveYongHuJY', 'SaveShuJuSP', 'ListShuJuSP', 'UpdateShuJuSP', 'GetShuJuSPZT'
  ] },
  { base: 'main', prefix: 'API_YiDongZJ.svc/', keys: [
    'UpdateYiShengXX', 'GetYuYueJL', 'GetMenZhenBRList', 'GetBingRenDA', 'SaveYiShengJZ', 'GetYiShengJZS',
    'AddBingRenDA', 'SaveYiShengJZForBR', 'UpdateYiShengJZS', 'GetYiShengJZO', 'UpdateYiShengJZO',
    'GetYiShengJZA', 'UpdateYiShengJZA', 'SaveYiShengJZA', 'GetYiShengJZP', 'UpdateYiShengJZP',
    'GetYiShengJZM', 'UpdateYiShengJZM', 'SaveYiShengJZM', 'GetChuFangLX', 'SaveYiShengJZMX',
    'UpdateYiShengJZMX', 'GetYaoPin', 'GetChuFangLB', 'GetYaoPinCYFS', 'GetGeiYaoFS', 'SaveWenZhenJL',
    'GetWenZhenJL', 'GetPinCi', 'UpdateZhenJian', 'GetChuFangLR', 'GetZhuSuMB', 'GetXianBingSMB',
    'GetTiZhenMB', 'GetGongGaoXX', 'UpdateGongGaoXX', 'SaveGongGaoXX', 'GetYiShengXXList', 'GetZhenDuan',
    'GetKeShiList', 'DeleteKangJunYWSQ', 'GetChangYongYP', 'GetChangYongDZ', 'GetJiuZhenList',
    'CopyJieZhen', 'GetYaoPinFYSL', 'UpdateLinShiZJ', 'GetMuBanList', 'GetJiuZhenXXBYGUAHAOID',
    'GetYiShengZJQX', 'GetMenZhenYYBRList', 'UpdateYuYueJL', 'GetYaoPinBZList', 'GetJiuZhenJL',
    'GetJiuZhenDJ', 'GetHisJianChaXMMX', 'GetJianChaFYMX', 'GetHisJianChaFYMX', 'GetJianYanFL',
    'GetJianYanFLHMX', 'GetJianYanFLMX', 'GetJianYanYBLX', 'GetBingShiSM', 'GetJianYanXM',
    'GetHisJianYanXM', 'GetZhiLiaoDXM', 'GetYiShengPB', 'SaveYiShengPB', 'GetZhiLiaoDXMMX',
    'GetMenZhenJYBG', 'GetMenZhenJCBG', 'AddKaiDan', 'GetKaiDanList', 'CancelKaiDan', 'GetBingRenXXList',
    'SynYWQDoctor', 'SynYWQRecipe', 'GetHuanZheGZList', 'SaveHuanZhenSC', 'SaveHuanZhenBQ',
    'GetMenZhenJLList', 'SendFuZhenTX', 'GetZhuYuanJLList', 'GetSuiFangJHList', 'SaveSuiFangJH',
    'CancelSuiFangJH', 'GetTiXingList', 'SaveTiXing', 'GetWenZhenXXWDS'
  ] },
  { base: 'main', prefix: 'API_ZhiShiKBL.svc/', keys: [
    'GetKeShiLB', 'GetBingLiLBBYKSID', 'GetBingLiLBBYICDGJC', 'SaveBingLiDZ', 'CancelBingLiDZ',
    'GetBingLiLB', 'GetShouCangBLLB', 'CancelBingLiPL', 'GetBingLiMX', 'GetBingLiPLLB', 'SaveBingLiPL',
    'ExistShouCangBL', 'SaveShouCangBL', 'CancelShouCangBL', 'GetZhenDuanXX'
  ] },
  { base: 'main', prefix: 'API_YuanNeiZX.svc/', keys: [
    'GetYuanNeiZXTNR', 'GetYuanNeiZXNRByParam', 'GetYuanNeiZXLB', 'GetDongTaiLBT', 'GetLunBoTNR',
    'GetYLTZiXunList', 'GetYLTZiXunNR', 'GetFuJianTPList'
  ] },
  { base: 'main', prefix: 'API_TuPianGL.svc/', keys: [
    'UploadYongHuTX', 'UploadFuJian'
  ] },
  { base: 'main', prefix: 'API_YiLianTGY.svc/', keys: [
    'GetBingRenXQBYSFZH', 'SaveOrUpdateBingRenXX', 'GetBingRenLB', 'GetYiYuanList', 'GetSheQuList',
    'GetBingRenXQ', 'CancelBingRenXX', 'GetBingRenYYXX', 'GetZhuanZhenList', 'GetZaiXianBZList',
    'SaveZaiXianBZ'
  ] },
  { base: 'main', prefix: 'API_MenZhenZZ.svc/', keys: [
    'GetGuaHaoHYXX', 'GetGuaHaoKSXX', 'GetYiYuanPBXX', 'GetGuaHaoXXCX', 'GetGuaHaoYYXX', 'SaveGuaHaoYY',
    'GetMenZhenXX', 'GetJiuZhenXQ', 'GetJiuZhenCF', 'GetYiShengXQ', 'SaveMenZhenZZ', 'GetMenZhenZZLB',
    'GetMenZhenZZXQ', 'SaveGuaHaoYYTH', 'UpdateMenZhenZZZT'
  ] },
  { base: 'main', prefix: 'API_RuYuanSQ.svc/', keys: [
    'GetChuYuanXJ', 'GetRuYuanSHList', 'GetRuYuanSHXQ', 'GetShenQingBQLB', 'GetShenQingKSLB',
    'SaveRuYuanSH', 'GetZhuYuanList', 'GetZhuanZhenBRLB', 'SaveBingLiXX', 'GetBingLiXQ', 'UploadBingLi',
    'UpdateBingLiXX', 'SaveRuYuanSQ', 'RuYuanSQQX', 'SaveHisRuYuanSQ', 'GetRuYuanSQLB',
    'GetHisRuYuanSQLB', 'GetRuYuanSQXQ', 'UpdateRuYuanSQZT'
  ] },
  { base: 'main', prefix: 'API_JianChaYW.svc/', keys: [
    'GetJianChaXMLX', 'GetJianChaXMBW', 'GetJianChaXMXX', 'GetJianChaXMFX', 'GetSheBeiYYZTCX',
    'GetJianChaMX', 'GetJianChaList', 'CancelSheBeiYYQX', 'AddSheBeiYYQX', 'GetJianChaXMMX',
    'SaveSheBeiYY', 'AddSheBeiYY', 'GetJianChaMBList', 'GetJianChaMXXZList'
  ] },
  { base: 'second', prefix: 'HospitalRules/', keys: [
    'GetHospitalRulesList'
  ] },
  { base: 'second', prefix: 'SqDoctorPatient/', keys: [
    'GetPatientDetailInfo', 'GetPatientInfoByIdCard', 'GetSqDetailList', 'DeletePatientDoctorRelation'
  ] },
  { base: 'second', prefix: 'SqDoctorReservation/', keys: [
    'GetReservationList', 'GetReservationDetailInfo', 'GetReservationListByPatient',
    'UpdateReservationState', 'GetDoctorDetailByID'
  ] },
  { base: 'second', prefix: 'SqDoctorOrderInHospital/', keys: [
    'GetOrderInHospitalList', 'GetOrderInHospitalListByPatient', 'GetOrderInHospitalDetailInfo',
    'SaveOrderInHospitalInfo', 'UpdateOrderInHospitalState', 'GetOrderInHospitalAreaList',
    'GetInHospitalDepartmentListSummary', 'SaveCaseInfo', 'UpdateCaseInfo', 'UploadCasePicture',
    'GetCaseDetailList', 'GetPatientDetailByBingRenID'
  ] },
  { base: 'second', prefix: 'UnLogin/', keys: [
    'GetCommunityListByHospitalId'
  ] },
  { base: 'second', prefix: 'OA/', keys: [
    'GetOAContactsKeShi', 'GetOAContactsChengYuan', 'GetSqOAContactsKeShi', 'GetSqOAContactsChengYuan',
    'GetSqOAContacts'
  ] },
  { base: 'second', prefix: 'JianChaKd/', keys: [
    'GetInspectList', 'GetInspectListByPatient', 'GetInspectDetail', 'JianChaXmLxV2', 'JianChaXmBwV2',
    'JianChaXmXxV2', 'JianChaXmFxV2'
  ] },
  { base: 'second', prefix: 'User/', keys: [
    'GetAllMyMessage', 'GetYLTDetailMessage'
  ] }
] as const

/** Actions whose path is not their key, on the main service. */
export const irregularPaths = {
  alterPatternLockCode: 'Account/AlterPatternLockCode',
  oaCatalog: 'OA/GetCatalog',
  changePassword: 'Account/ChangePassword',
  getOAYongHuList: 'OA/GetOAYongHuList',
  getDepartmentSummaryView: 'Department/GetDepartmentSummaryView',
  checkAppVersion: 'AppClient/CheckAppVersion',
  getRongYunUserInfo: 'API_GongYongYW.svc/GetRongYunUserInfo',
  getHospitalUserInfo: 'API_GongYongYW.svc/GetHospitalUserInfo',
  joinGroup: 'API_GongYongYW.svc/JoinGroup',
  getGroupInfo: 'API_GongYongYW.svc/GetGroupInfo',
  quitGroup: 'API_GongYongYW.svc/QuitGroup',
  getGroupMember: 'API_GongYongYW.svc/GetGroupMember',
  dismissGroup: 'API_GongYongYW.svc/DismissGroup',
  changeGroupName: 'API_GongYongYW.svc/ChangeGroupName',
  getRongYunUserAndGroup: 'API_GongYongYW.svc/GetRongYunUserAndGroup',
  getSingleUserInfo: 'API_GongYongYW.svc/GetSingleUserInfo',
  saveRongYunGroup: 'API_GongYongYW.svc/SaveRongYunGroup',
  GetShuiMianGLURL: 'API_BingRenYW.svc/GetShuiMianJK',
  GetYuanGanList: 'API_BingRenYW.svc/GetZhuYuanBRYGXXList',
  GetZhuanZhenDetail: 'API_BingRenYW.svc/GetZhuYuanBrMX',
  GetChuYuanBRKJYW: 'API_BingRenYW.svc/GetKangShengSSJ',
  moduleClickedLog: 'API_YongHuGL.svc/SaveMoKuaiSY',
  GetYDZJJianChaXMLX: 'API_YiDongZJ.svc/GetJianChaXMLX',
  GetYDZJJianChaXMMX: 'API_YiDongZJ.svc/GetJianChaXMMX',
  GetZuiJinJZJl: 'API_YiDongZJForBR.svc/GetJiuZhenJLAXX',
  GetZaiXianBZDetail: 'API_YiLianTGY.svc/GetZaiXianBZ',
  GetFenYuanLB: 'API_YiLianTGY.svc/GetFenYuanLB',
  GetTaYuanYS: 'API_BingRenYW.svc/GetTaYuanYSXX',
  SaveZhuanZhenSQD: 'API_BingRenYW.svc/ShangXiaZhuanBL'
} as const

/** Like `irregularPaths`, on the second service. */
export const irregularSecondPaths = {
  getPatientDetail: 'Patient/GetPatientDetail',
  guaHaoYsXx: 'GuaHao/GuaHaoYsXx',
  guaHaoXxCx: 'GuaHao/GuaHaoXxCx',
  saveReservationInfo: 'SqDoctorReservation/SaveReservationInfo',
  jianChaXmLx: 'JianChaKd/JianChaXmLx',
  jianChaXmXx: 'JianChaKd/JianChaXmXx',
  jianChaXmBw: 'JianChaKd/JianChaXmBw',
  jianChaXmFx: 'JianChaKd/JianChaXmFx',
  sheBeiYyZtCx: 'JianChaKd/SheBeiYyZtCx',
  sheBeiYy: 'JianChaKd/SheBeiYy',
  sheBeiYyQr: 'JianChaKd/SheBeiYyQr',
  sheBeiYyQx: 'JianChaKd/SheBeiYyQx',
  yuYueXxCx: 'JianChaKd/YuYueXxCx',
  AddsheBeiYy: 'JianChaKd/AddSheBeiYy',
  AddsheBeiYyQr: 'JianChaKd/AddSheBeiYyQr',
  AddsheBeiYyQx: 'JianChaKd/AddSheBeiYyQx',
  downLoadAppBarCode: 'AppClient/DownLoadAppBarCode',
  GetAreaBedUse: 'Dashboard/AreaBedUse',
  GetAreaBedUseDetail: 'Dashboard/AreaBedUseDetail'
} as const

/** Actions that only read, whatever their names say. */
// prettier-ignore
export const irregularReadNames = [
  'AreaBedUse', 'AreaBedUseDetail', 'CheckAppVersion', 'DownLoadAppBarCode', 'GuaHaoXxCx', 'GuaHaoYsXx',
  'JianChaXmBw', 'JianChaXmBwV2', 'JianChaXmFx', 'JianChaXmFxV2', 'JianChaXmLx', 'JianChaXmLxV2',
  'JianChaXmXx', 'JianChaXmXxV2', 'SheBeiYyZtCx', 'YuYueXxCx'
]

/** Saves that nobody waits for. */
export const backgroundSaveNames = ['SaveMoKuaiSY', 'SaveJiGuangToken']
