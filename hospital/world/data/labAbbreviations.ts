import type { LabItemName } from './labItems'

/** The English short names of the items that have one. */
// prettier-ignore
export const labAbbreviations: Partial<Record<LabItemName, string>> = {
  白细胞计数: 'WBC', 中性粒细胞百分比: 'NEUT%', 淋巴细胞百分比: 'LYM%', 红细胞计数: 'RBC', 血红蛋白: 'HGB',
  血小板计数: 'PLT', C反应蛋白: 'CRP', 尿蛋白: 'PRO', 尿葡萄糖: 'GLU', 尿酮体: 'KET', 尿潜血: 'BLD', 尿白细胞: 'LEU',
  尿比重: 'SG', 粪便隐血: 'OB', 丙氨酸氨基转移酶: 'ALT', 天门冬氨酸氨基转移酶: 'AST', 总胆红素: 'TBIL',
  直接胆红素: 'DBIL', 白蛋白: 'ALB', 碱性磷酸酶: 'ALP', 'γ-谷氨酰转移酶': 'GGT', 肌酐: 'Cr', 尿素: 'Urea', 尿酸: 'UA',
  钾: 'K', 钠: 'Na', 氯: 'Cl', 钙: 'Ca', 葡萄糖: 'GLU', 糖化血红蛋白: 'HbA1c', 总胆固醇: 'TC', 甘油三酯: 'TG',
  高密度脂蛋白胆固醇: 'HDL-C', 低密度脂蛋白胆固醇: 'LDL-C', 凝血酶原时间: 'PT', 国际标准化比值: 'INR',
  活化部分凝血活酶时间: 'APTT', 纤维蛋白原: 'FIB', 'D-二聚体': 'D-D', 肌钙蛋白I: 'cTnI', 肌酸激酶同工酶: 'CK-MB',
  N端脑钠肽前体: 'NT-proBNP', 降钙素原: 'PCT', '白介素-6': 'IL-6', 红细胞沉降率: 'ESR', 促甲状腺激素: 'TSH',
  游离三碘甲状腺原氨酸: 'FT3', 游离甲状腺素: 'FT4', 酸碱度: 'pH', 氧分压: 'PO2', 二氧化碳分压: 'PCO2', 乳酸: 'Lac',
  血淀粉酶: 'AMY', 脂肪酶: 'LPS', 癌胚抗原: 'CEA', 甲胎蛋白: 'AFP', 糖类抗原199: 'CA19-9', 糖类抗原125: 'CA125',
  总前列腺特异性抗原: 'tPSA', 人绒毛膜促性腺激素: 'HCG', 乙肝表面抗原: 'HBsAg', 丙肝抗体: 'HCV-Ab',
  梅毒螺旋体抗体: 'TP-Ab', 人免疫缺陷病毒抗体: 'HIV-Ab', ABO血型: 'ABO', 'Rh(D)血型': 'RhD'
}
