import type { VisitRecordBundle } from '@/script/rows/visit'

/** The fields that a signature covers, in their order in the signed text. */
// prettier-ignore
const signedFields = {
  appointment: [
    'BingRenXM', 'FuZhenYJZID', 'JiuZhenKH', 'JinE', 'GuaHaoID', 'YuYueKSMC', 'BingRenLBID', 'BingRenSJH',
    'YuYueLY', 'XingBie', 'WenZhenSJ', 'YuYueSJ', 'NianLin', 'YuYueYSID', 'ZiXunFS', 'YuYueJLUID', 'ShenFenZH',
    'YuYueKSID', 'YuYueYSXM', 'ZongJE', 'BingRenLBMC', 'YouXiaoSJ'
  ],
  subjective: [
    'GeRenXG', 'GuoMinShi', 'HuXi', 'HunYuShi', 'JiWangShi', 'JiaZuShi', 'MaiBo', 'ShouSuoYa', 'ShuZhangYa',
    'TiWen', 'TiZhong', 'XinLv', 'ZhiMaiYang', 'ZhuSu', 'NanHai', 'NvHai'
  ],
  objective: ['TiZheng', 'XianBingShi', 'ZhengXing'],
  diagnosis: [
    'ICD', 'ICD10', 'ShunXuHao', 'ZhenDuanID', 'ZhenDuanLX', 'ZhenDuanMC', 'ZhenDuanSM', 'ZhongXiYBZ', 'ZuoFeiBZ'
  ],
  plan: ['ChuLiYJ'],
  prescription: [
    'CaoYaoFBZ', 'ChuFangJE', 'ChuFangLB', 'ChuFangLBMC', 'ChuFangLX', 'ChuFangLXMC', 'ChuFangMC', 'ChuFangMXSL',
    'ChuFangRQ', 'DaiJianBZ', 'DaiJianTS', 'DanCiJL', 'DanCiJLDW', 'JianYaoFS', 'KaiDanSJ', 'KaiDanYSID',
    'KaiDanYSXM', 'ShiFouDF', 'ShouFeiSB', 'TeShuFFID', 'YaoPinTSFFID', 'YaoPinTSFFMC', 'YiShengJZMXList',
    'YiShengZT', 'ZhongYaoTS', 'ZhongYaoYF', 'ZuoFeiBZ'
  ],
  drug: [
    'BaoZhuangDW', 'BaoZhuangLiang', 'ChuFangXH', 'ChuFangZH', 'DaiJianBZ', 'DanCiJL', 'DanCiJLDW', 'DanJia',
    'DanWei', 'FuYiZID', 'GeiYaoFSID', 'GeiYaoFSMC', 'PiShiBZ', 'PinCiID', 'PinCiMC', 'PinLvCS', 'ShuLiang',
    'ShunXuHao', 'TiJi', 'TiJiDW', 'YaoPinCD', 'YaoPinCDMC', 'YaoPinGG', 'YaoPinID', 'YaoPinJG', 'YaoPinJGID',
    'YaoPinMC', 'YiBaoDJ', 'YiCiJL', 'YiCiJLDW', 'YiShengZT', 'YongYaoSM', 'YongYaoTS', 'ZhongLiang',
    'ZhongLiangDW', 'ZhuSheCS', 'ZuiXiaoDW', 'ZuoFeiBZ'
  ]
}

const pickFields = (fieldNames: string[]) => (record: object) =>
  Object.fromEntries(fieldNames.map(name => [name, (record as Record<string, unknown>)[name]]))

/** In the signed JSON, a field that the record lacks is left out, and a null stays. */
export const signedContentOf = (bundle: VisitRecordBundle) => ({
  YuYueJL: pickFields(signedFields.appointment)(bundle.YuYueJL),
  YiShengJZSList: bundle.YiShengJZSList.map(pickFields(signedFields.subjective)),
  YiShengJZOList: bundle.YiShengJZOList.map(pickFields(signedFields.objective)),
  YiShengJZAList: bundle.YiShengJZAList.map(pickFields(signedFields.diagnosis)),
  YiShengJZPList: bundle.YiShengJZPList.map(pickFields(signedFields.plan)),
  YiShengJZMList: bundle.YiShengJZMList.map(prescription => ({
    ...pickFields(signedFields.prescription)(prescription),
    YiShengJZMXList: prescription.YiShengJZMXList.map(pickFields(signedFields.drug))
  })),
  YiShengJZE: bundle.YiShengJZE
})
