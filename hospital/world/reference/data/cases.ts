import type { CaseSectionName } from '../../../../src/script/rows/reference'

/** A value on the days of a stay, drawn as a picture. */
export type ValueChart = [title: string, values: number[]]

export interface TypicalCase {
  title: string
  department: string
  patient: [name: string, sex: string, summary: string]
  sections: Partial<Record<CaseSectionName, string>>
  /** Pictures in the section "辅助检查". */
  charts?: ValueChart[]
  diseases: (keyof typeof diseases)[]
}

export const diseaseHeadings = ['概述', '诊断要点', '治疗原则']

/** ICD code, then a text for each heading. */
// prettier-ignore
export const diseases = {
  急性心肌梗死: ['I21.9', '冠状动脉急性闭塞引起的心肌缺血坏死。', '缺血性胸痛、心电图动态改变、肌钙蛋白升高或回落。', '尽早再灌注，抗栓、调脂，防治心律失常和心力衰竭。'],
  高血压: ['I10', '以体循环动脉压持续升高为特征的心血管综合征。', '非同日三次诊室血压≥140/90 mmHg。', '限盐、减重、运动，按合并症选择降压药并长期随访。'],
  '2型糖尿病': ['E11.9', '胰岛素抵抗伴分泌不足所致的慢性高血糖。', '空腹血糖≥7.0 mmol/L，或糖负荷后2小时血糖≥11.1 mmol/L。', '饮食运动为基础，个体化降糖，定期筛查并发症。'],
  心力衰竭: ['I50.9', '心脏结构或功能异常使心室充盈或射血受损。', '呼吸困难、水肿，利钠肽升高，超声心动图异常。', '利尿缓解淤血，尽早使用改善预后的药物，去除诱因。'],
  社区获得性肺炎: ['J18.9', '在医院外罹患的肺实质感染。', '发热、咳嗽咳痰，影像学见新发浸润影。', '评估严重程度，留取标本后经验性抗感染，48至72小时再评估。'],
  肺栓塞: ['I26.9', '栓子阻塞肺动脉或其分支，多来自下肢深静脉。', '先评估临床可能性，再查D-二聚体或CT肺动脉造影。', '危险分层，抗凝为基础，高危者行再灌注治疗。'],
  急性胰腺炎: ['K85.9', '胰酶异常激活引起的胰腺炎症。', '典型腹痛、胰酶超过正常上限3倍、影像改变，三项中符合两项。', '液体治疗、镇痛、早期肠内营养，处理病因。'],
  脑梗死: ['I63.9', '脑动脉闭塞导致的局灶性脑组织坏死。', '急起的局灶神经功能缺损，头颅CT排除出血。', '时间窗内溶栓或取栓，及早二级预防与康复。'],
  急性肾损伤: ['N17.9', '肾功能在数小时至数日内下降。', '48小时内血肌酐升高≥26.5 µmol/L，或7天内升至基线1.5倍以上。', '纠正病因与容量，停用肾毒性药物，必要时肾脏替代治疗。'],
  急性阑尾炎: ['K35.8', '阑尾腔梗阻继发的细菌感染。', '转移性右下腹痛、固定压痛，超声或CT可证实。', '多数宜早期手术，围手术期使用抗菌药物。'],
  股骨颈骨折: ['S72.0', '多见于骨质疏松的老年人跌倒之后。', '髋痛、患肢短缩外旋；X线阴性而仍怀疑者查MRI。', '尽早手术、早期下地，预防血栓，治疗骨质疏松。'],
  川崎病: ['M30.3', '好发于5岁以下儿童的急性血管炎。', '持续发热，伴结膜充血、口唇改变、皮疹、肢端改变、颈淋巴结肿大。', '及早静脉输注免疫球蛋白，加用阿司匹林，随访冠状动脉。']
}

/** The newest first. */
// prettier-ignore
export const typicalCases: TypicalCase[] = [
  {
    title: '以上腹痛起病的急性下壁心肌梗死', department: '心血管内科',
    patient: ['王某', '男', '62岁，上腹痛伴出汗2小时，自认为胃病，既往有高血压和糖尿病。'],
    sections: {
      BingShi: '高血压10年，2型糖尿病6年，吸烟30年。', LinChuangBX: '剑突下闷痛、恶心、大汗，血压96/60 mmHg，心率52次/分。',
      FuZhuJC: '心电图Ⅱ、Ⅲ、aVF导联ST段抬高0.3 mV，肌钙蛋白I先升后降。', TeShuJC: '冠状动脉造影：右冠状动脉中段闭塞。',
      ZhenDuan: '<b>急性ST段抬高型下壁心肌梗死</b>', ZhiLiao: '双联抗血小板、抗凝、他汀；血压偏低，未用硝酸酯类。', ShouShu: '急诊右冠状动脉支架置入术。'
    },
    charts: [['肌钙蛋白I (ng/ml)', [0.8, 42, 21, 9.5, 3.1]], ['CK-MB (U/L)', [31, 268, 96, 34, 18]]],
    diseases: ['急性心肌梗死', '高血压', '2型糖尿病']
  },
  {
    title: '长途乘车后突发气促的肺栓塞', department: '呼吸与危重症医学科',
    patient: ['李某', '女', '54岁，乘车14小时后左小腿肿胀，次日突发气促、胸痛。'],
    sections: {
      BingShi: '既往体健，近期无手术及外伤。', LinChuangBX: '呼吸26次/分，心率112次/分，血压正常，血氧饱和度90%。',
      FuZhuJC: 'D-二聚体8.6 mg/L，超声见左腘静脉血栓。', TeShuJC: 'CT肺动脉造影：双下肺动脉充盈缺损。',
      ZhenDuan: '急性肺栓塞（中危）；左下肢深静脉血栓形成', ZhiLiao: '吸氧，低分子肝素抗凝，后改口服抗凝药至少3个月。'
    },
    charts: [['D-二聚体 (mg/L)', [8.6, 6.9, 4.2, 2.5, 1.3]]], diseases: ['肺栓塞']
  },
  {
    title: '高甘油三酯血症性急性胰腺炎', department: '消化内科',
    patient: ['赵某', '男', '36岁，聚餐后持续上腹痛10小时，抽血见乳糜血。'],
    sections: {
      BingShi: '肥胖，血脂升高3年未治疗。', LinChuangBX: '上腹痛向腰背放射，呕吐后不缓解。', FuZhuJC: '甘油三酯24.6 mmol/L，脂肪酶1260 U/L。',
      TeShuJC: '腹部CT：胰腺肿胀，胰周渗出。', ZhenDuan: '高甘油三酯血症性急性胰腺炎', ZhiLiao: '补液、镇痛，胰岛素持续泵入并监测血糖，腹痛缓解后低脂饮食。'
    },
    charts: [['甘油三酯 (mmol/L)', [24.6, 12.1, 6.8, 4.9, 3.7]]], diseases: ['急性胰腺炎']
  },
  {
    title: '发病90分钟静脉溶栓的脑梗死', department: '神经内科',
    patient: ['陈某', '男', '68岁，早餐时突发右侧肢体无力、言语不清。'],
    sections: {
      BingShi: '高血压15年，服药不规律。', LinChuangBX: '右侧肢体肌力2级，运动性失语，NIHSS评分11分。', FuZhuJC: '血糖6.8 mmol/L，血小板及凝血功能正常。',
      TeShuJC: '头颅CT未见出血。', ZhenDuan: '急性脑梗死（左侧大脑中动脉供血区）', ZhiLiao: '静脉溶栓，24小时复查CT无出血后抗血小板，早期康复。'
    },
    charts: [['NIHSS评分', [11, 6, 4, 3, 2]]], diseases: ['脑梗死', '高血压']
  },
  {
    title: '自行停用胰岛素诱发的酮症酸中毒', department: '内分泌科',
    patient: ['周某', '女', '47岁，腹泻后停用胰岛素3天，呕吐、嗜睡半天。'],
    sections: {
      BingShi: '2型糖尿病12年，胰岛素治疗4年。', LinChuangBX: '脱水貌，呼吸深大。', FuZhuJC: '血糖27.4 mmol/L，血酮5.8 mmol/L，pH 7.16，血钾4.4 mmol/L。',
      ZhenDuan: '2型糖尿病伴酮症酸中毒', ZhiLiao: '补液，小剂量胰岛素静脉滴注，见尿补钾，每小时测血糖。'
    },
    charts: [['血糖 (mmol/L)', [27.4, 12.6, 10.2, 8.8, 7.9]]], diseases: ['2型糖尿病']
  },
  {
    title: '以意识模糊为首发表现的老年肺炎', department: '呼吸与危重症医学科',
    patient: ['吴某', '女', '84岁，纳差、答非所问2天，无明显发热。'],
    sections: {
      BingShi: '平日饮水偶有呛咳。', LinChuangBX: '呼吸28次/分，右下肺湿啰音。', FuZhuJC: 'C反应蛋白136 mg/L，白细胞13.2×10⁹/L。',
      TeShuJC: '胸部CT：右下肺实变。', ZhenDuan: '社区获得性肺炎', ZhiLiao: '留取培养后抗感染，吸氧，评估吞咽功能。'
    },
    charts: [['C反应蛋白 (mg/L)', [136, 148, 92, 51, 22]]], diseases: ['社区获得性肺炎']
  },
  {
    title: '感冒后加重的慢性心力衰竭', department: '心血管内科',
    patient: ['郑某', '男', '73岁，受凉后夜间不能平卧3天，体重增加4公斤。'],
    sections: {
      BingShi: '陈旧性前壁心肌梗死5年。', LinChuangBX: '颈静脉怒张，双肺底湿啰音，双下肢水肿。', FuZhuJC: 'NT-proBNP 8640 pg/ml。',
      TeShuJC: '超声心动图：左室射血分数32%。', ZhenDuan: '慢性心力衰竭急性加重', ZhiLiao: '静脉利尿，每日称体重，稳定后调整长期用药。'
    },
    charts: [['体重 (kg)', [72, 70.6, 69.4, 68.5, 68.1]]], diseases: ['心力衰竭']
  },
  {
    title: '腹泻期间服止痛药引起的急性肾损伤', department: '肾内科',
    patient: ['孙某', '男', '66岁，腹泻4天仍服布洛芬和缬沙坦，尿量减少2天。'],
    sections: {
      BingShi: '高血压8年，半年前血肌酐82 µmol/L。', LinChuangBX: '口干、乏力，24小时尿量约350 ml。', FuZhuJC: '血肌酐386 µmol/L，血钾5.4 mmol/L。',
      TeShuJC: '超声：双肾大小正常，无积水。', ZhenDuan: '急性肾损伤3期', ZhiLiao: '停用上述两药，补液，监测尿量和血钾。'
    },
    charts: [['血肌酐 (µmol/L)', [386, 342, 231, 148, 104]]], diseases: ['急性肾损伤', '高血压']
  },
  {
    title: '妊娠中期的急性阑尾炎', department: '普外科',
    patient: ['何某', '女', '29岁，孕22周，脐周痛转至右侧腹部12小时。'],
    sections: {
      BingShi: '初次妊娠，产检无异常。', LinChuangBX: '体温38.1℃，压痛点高于麦氏点。', FuZhuJC: '白细胞16.8×10⁹/L。', TeShuJC: '超声：阑尾直径11 mm，周围积液。',
      ZhenDuan: '妊娠合并急性化脓性阑尾炎', ZhiLiao: '抗感染，与产科共同监测胎儿。', ShouShu: '腹腔镜阑尾切除术。'
    },
    diseases: ['急性阑尾炎']
  },
  {
    title: 'X线未能发现的股骨颈骨折', department: '骨科',
    patient: ['冯某', '女', '76岁，跌倒后左髋痛3天，尚能扶行。'],
    sections: {
      BingShi: '骨质疏松5年。', LinChuangBX: '左腹股沟压痛，轴向叩击痛阳性。', FuZhuJC: '髋部X线未见骨折线。', TeShuJC: 'MRI：左股骨颈无移位骨折。',
      ZhenDuan: '左股骨颈隐匿性骨折', ZhiLiao: '镇痛，预防血栓，抗骨质疏松。', ShouShu: '空心螺钉内固定术。'
    },
    diseases: ['股骨颈骨折']
  },
  {
    title: '发热6天、抗感染无效的川崎病', department: '儿科',
    patient: ['林某', '男', '2岁，高热6天，伴皮疹、眼红。'],
    sections: {
      BingShi: '在外院抗感染3天无效。', LinChuangBX: '结膜充血，口唇皲裂，草莓舌，手足硬肿。', FuZhuJC: 'C反应蛋白98 mg/L，血沉72 mm/h。',
      TeShuJC: '超声心动图：冠状动脉未见扩张。', ZhenDuan: '川崎病', ZhiLiao: '静脉输注免疫球蛋白，口服阿司匹林，次日退热。'
    },
    charts: [['最高体温 (℃)', [39.8, 37.6, 37, 36.8, 36.7]]], diseases: ['川崎病']
  }
]

export const sampleComments = [
  '很有启发，门诊遇到不典型的表现确实容易漏诊。',
  '请问出院后多久复查？',
  '已在科室晨会上一起学习。',
  '处理很及时，值得借鉴。',
  '上个月我们也收过一例类似的患者。',
  '希望补充随访的结果。',
  '问病史这一步太关键了。',
  '护理观察的要点也可以写一写。',
  '对基层医生很有帮助。',
  '鉴别诊断的思路很清楚。',
  '准备用在住培教学查房里。',
  '感谢分享。'
]
