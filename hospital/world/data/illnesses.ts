import type { Illness } from '../illness'

/** What patients have, and what the laboratory then finds. */
export const illnesses = {
  // 心血管内科
  急性ST段抬高型心肌梗死: {
    departments: ['心血管内科'],
    ages: [36, 82],
    complaints: ['突发胸骨后压榨样疼痛3小时', '活动后胸痛、大汗2小时', '持续胸痛伴左肩放射痛5小时'],
    symptomDays: 0.2,
    stayDays: 8,
    careLevel: 1,
    condition: '病重',
    operation: ['冠状动脉支架植入术', 0],
    comorbidities: ['高血压病', '高脂血症', '2型糖尿病'],
    progressNotes: [
      '心电图ST段抬高，经绿色通道行急诊冠脉造影，于梗死相关血管植入支架1枚。',
      '胸痛未再发，心电监护无恶性心律失常。继续双联抗血小板、他汀治疗。',
      '可下床活动，无胸闷气促。复查心脏彩超左室射血分数52%，宣教二级预防。'
    ],
    labs: {
      肌钙蛋白I: [18.6, 0.03, 9],
      肌酸激酶同工酶: [96, 3.1, 4],
      N端脑钠肽前体: [2850, 280, 9],
      天门冬氨酸氨基转移酶: [168, 30, 6],
      白细胞计数: [12.8, 7.2, 4],
      C反应蛋白: [28, 3.5, 8],
      低密度脂蛋白胆固醇: [4.12, 2.1, 30]
    }
  },
  不稳定型心绞痛: {
    departments: ['心血管内科'],
    ages: [48, 84],
    complaints: ['反复胸闷胸痛1年，加重1周', '活动后胸闷半月，静息发作2天'],
    symptomDays: 7,
    stayDays: 6,
    careLevel: 2,
    operation: ['冠状动脉造影术', 2],
    comorbidities: ['高血压病', '高脂血症', '2型糖尿病'],
    progressNotes: [
      '胸闷与活动有关，含服硝酸甘油可缓解。予抗血小板、抗凝、扩冠治疗。',
      '冠脉造影示前降支中段狭窄60%，暂不介入，强化药物治疗。',
      '胸闷明显减轻，步行300米无不适。'
    ],
    labs: { 低密度脂蛋白胆固醇: 3.86, 甘油三酯: 2.35 }
  },
  慢性心力衰竭急性加重: {
    departments: ['心血管内科'],
    ages: [58, 90],
    complaints: ['反复胸闷气促5年，加重伴双下肢水肿1周', '夜间不能平卧3天'],
    symptomDays: 7,
    stayDays: 10,
    careLevel: 1,
    condition: '病重',
    comorbidities: ['冠心病', '高血压病', '心房颤动', '慢性肾脏病3期'],
    progressNotes: [
      '端坐呼吸，双肺底湿啰音，双下肢中度水肿。予利尿、扩血管，记24小时出入量。',
      '尿量增加，体重下降3公斤，气促减轻，可高枕卧位。',
      '水肿消退，改为口服利尿剂，调整沙库巴曲缬沙坦剂量。'
    ],
    labs: {
      N端脑钠肽前体: [8600, 1450, 9],
      钾: [2.5, 4.2, 5],
      钠: [131, 138, 6],
      白蛋白: 36.2,
      总胆红素: [28.4, 16, 7],
      肌钙蛋白I: [0.09, 0.03, 5]
    }
  },
  心房颤动: {
    departments: ['心血管内科'],
    ages: [55, 88],
    complaints: ['反复心悸2年，再发1天', '心悸伴乏力3天'],
    symptomYears: 3,
    stayDays: 5,
    careLevel: 2,
    operation: ['心房颤动射频消融术', 2],
    comorbidities: ['高血压病', '冠心病'],
    progressNotes: [
      '心律绝对不齐，心室率126次/分。予控制心室率，完善食管超声排除左心耳血栓。',
      '射频消融顺利，转为窦性心律。',
      '穿刺处无血肿，继续口服抗凝。'
    ],
    labs: { 凝血酶原时间: [36.4, 24.5, 4] }
  },
  三度房室传导阻滞: {
    departments: ['心血管内科'],
    ages: [62, 90],
    complaints: ['反复黑矇1月，晕厥1次', '头晕乏力1周'],
    symptomDays: 7,
    stayDays: 7,
    careLevel: 1,
    condition: '病重',
    operation: ['双腔永久起搏器植入术', 1],
    comorbidities: ['高血压病', '冠心病'],
    progressNotes: [
      '心率36次/分，心电图示三度房室传导阻滞，置临时起搏电极。',
      '植入双腔起搏器，起搏感知良好。',
      '切口干燥，未再黑矇。'
    ],
    labs: { N端脑钠肽前体: [920, 260, 6], 钾: [6.9, 4.6, 3] }
  },
  高血压病: {
    departments: ['心血管内科'],
    ages: [40, 88],
    complaints: ['发现血压升高10年，头晕3天', '反复头痛1周，血压192/110mmHg'],
    symptomYears: 9,
    stayDays: 5,
    careLevel: 2,
    comorbidities: ['高脂血症', '高尿酸血症'],
    progressNotes: [
      '血压186/104mmHg，调整为联合用药，完善继发性高血压筛查。',
      '血压波动于138-150/82-90mmHg，头晕缓解。'
    ],
    labs: { 尿蛋白: '1+' }
  },
  高脂血症: {
    ages: [35, 85],
    symptomYears: 5,
    labs: { 甘油三酯: 2.68, 低密度脂蛋白胆固醇: 4.02 }
  },
  冠心病: { ages: [50, 90], symptomYears: 6, labs: { 低密度脂蛋白胆固醇: 3.55 } },
  高尿酸血症: { ages: [30, 85], symptomYears: 4, labs: { 尿酸: 526 } },

  // 呼吸与危重症医学科
  慢性阻塞性肺疾病急性加重: {
    departments: ['呼吸与危重症医学科'],
    ages: [58, 90],
    complaints: ['反复咳嗽咳痰10年，气促加重1周', '咳嗽、咳黄痰伴喘息5天'],
    symptomDays: 6,
    stayDays: 10,
    careLevel: 1,
    condition: '病重',
    comorbidities: ['高血压病', '冠心病'],
    progressNotes: [
      '口唇发绀，双肺哮鸣音，血气提示Ⅱ型呼吸衰竭。予无创通气、抗感染、雾化解痉。',
      '痰量减少，气促好转，无创通气改为夜间使用。',
      '停用无创通气，鼻导管吸氧2L/min下血氧饱和度94%。'
    ],
    labs: {
      氧分压: [54, 78, 9],
      二氧化碳分压: [62, 47, 9],
      酸碱度: [7.31, 7.39, 3],
      白细胞计数: [11.6, 7.1, 7],
      中性粒细胞百分比: [84.2, 66, 7],
      C反应蛋白: [52, 6, 8]
    }
  },
  社区获得性肺炎: {
    departments: ['呼吸与危重症医学科'],
    ages: [18, 88],
    complaints: ['发热、咳嗽4天', '咳铁锈色痰伴右侧胸痛3天', '咳嗽、咳痰伴高热2天'],
    symptomDays: 4,
    stayDays: 8,
    careLevel: 2,
    progressNotes: [
      '体温39.1℃，右下肺湿啰音，CT示右下肺实变。予头孢曲松联合阿奇霉素。',
      '体温降至37.3℃，咳嗽减轻。',
      '体温正常3天，复查CT病灶吸收。'
    ],
    labs: {
      白细胞计数: [15.2, 7.4, 7],
      中性粒细胞百分比: [88.6, 64, 7],
      C反应蛋白: [126, 8, 8],
      降钙素原: [1.86, 0.01, 7],
      '白介素-6': [86, 5, 6],
      细菌培养: '肺炎链球菌生长'
    }
  },
  急性肺栓塞: {
    departments: ['呼吸与危重症医学科'],
    ages: [35, 85],
    complaints: ['突发气促、胸痛1天', '骨折术后卧床2周，气促半天'],
    symptomDays: 1,
    stayDays: 10,
    careLevel: 1,
    condition: '病危',
    progressNotes: [
      'CT肺动脉造影示右肺动脉干充盈缺损，予低分子肝素抗凝，绝对卧床。',
      '血氧饱和度回升，桥接利伐沙班。',
      '无气促，复查超声右心负荷减轻。'
    ],
    labs: {
      'D-二聚体': [8.62, 0.86, 11],
      氧分压: [61, 88, 6],
      二氧化碳分压: [31, 38, 5],
      肌钙蛋白I: [0.18, 0.02, 5],
      N端脑钠肽前体: [1860, 240, 8]
    }
  },
  支气管哮喘急性发作: {
    departments: ['呼吸与危重症医学科'],
    ages: [18, 70],
    complaints: ['反复喘息8年，再发2天', '接触花粉后喘息、胸闷1天'],
    symptomDays: 2,
    stayDays: 6,
    careLevel: 2,
    progressNotes: ['双肺满布哮鸣音，予全身激素及支气管扩张剂雾化。', '喘息缓解，改为吸入激素。'],
    labs: { 氧分压: [68, 92, 3], 白细胞计数: [10.8, 8.1, 5] }
  },

  // 消化内科
  急性胰腺炎: {
    departments: ['消化内科'],
    ages: [26, 72],
    complaints: ['饮酒后上腹痛10小时', '暴食后持续上腹痛伴呕吐1天'],
    symptomDays: 0.6,
    stayDays: 10,
    careLevel: 1,
    condition: '病重',
    comorbidities: ['高脂血症'],
    progressNotes: [
      '上腹压痛明显，CT示胰腺肿胀、周围渗出。禁食、抑酸抑酶、充分补液。',
      '腹痛减轻，肛门排气，试饮水。',
      '恢复低脂饮食，无腹痛。'
    ],
    labs: {
      血淀粉酶: [1120, 92, 5],
      脂肪酶: [1860, 54, 7],
      白细胞计数: [16.4, 7.6, 7],
      C反应蛋白: [148, 9, 9],
      钙: [1.92, 2.24, 5],
      甘油三酯: [11.2, 1.6, 10],
      葡萄糖: [11.8, 5.9, 5]
    }
  },
  肝硬化失代偿期: {
    departments: ['消化内科', '感染性疾病科'],
    ages: [42, 78],
    complaints: ['乏力、腹胀3月，尿少1周', '发现肝硬化6年，腹胀加重半月'],
    symptomYears: 6,
    stayDays: 12,
    careLevel: 1,
    condition: '病重',
    progressNotes: [
      '腹部膨隆，移动性浊音阳性，双下肢水肿。予限钠、利尿、补充白蛋白。',
      '放腹水3000mL，腹胀减轻，未见感染征象。',
      '尿量1800mL/日，腹围缩小6cm。'
    ],
    labs: {
      丙氨酸氨基转移酶: 62,
      天门冬氨酸氨基转移酶: 88,
      总胆红素: 56.4,
      白蛋白: 27.6,
      血小板计数: 62,
      凝血酶原时间: 18.4,
      钠: 132,
      乙肝表面抗原: '阳性'
    }
  },
  消化性溃疡伴出血: {
    departments: ['消化内科'],
    ages: [28, 84],
    complaints: ['黑便2天，头晕半天', '呕咖啡样液体1次，解柏油样便3次'],
    symptomDays: 2,
    stayDays: 7,
    careLevel: 1,
    condition: '病重',
    operation: ['胃镜下止血术', 0],
    progressNotes: [
      '胃镜示十二指肠球部溃疡活动性渗血，钛夹止血。禁食、静脉抑酸、输红细胞2U。',
      '未再黑便，恢复流质饮食。',
      '生命体征平稳，加用根除幽门螺杆菌治疗。'
    ],
    labs: {
      血红蛋白: [68, 96, 10],
      粪便隐血: ['阳性', '阴性', 6],
      粪便性状: ['柏油样便', '黄色软便', 5],
      尿素: [12.6, 5.8, 5]
    }
  },

  // 神经内科
  急性脑梗死: {
    departments: ['神经内科'],
    ages: [48, 90],
    complaints: ['右侧肢体无力8小时', '言语不清伴左侧肢体麻木1天', '晨起口角歪斜、左上肢无力6小时'],
    symptomDays: 0.5,
    stayDays: 12,
    careLevel: 1,
    comorbidities: ['高血压病', '2型糖尿病', '高脂血症', '心房颤动'],
    progressNotes: [
      '对侧肢体肌力3级，头颅MRI示基底节区急性梗死灶。予抗血小板、他汀、改善循环。',
      '病情无进展，吞咽功能正常，康复科会诊后床边训练。',
      '肌力恢复至4级，扶助下可行走。'
    ],
    labs: { 低密度脂蛋白胆固醇: [3.98, 2.4, 40], 纤维蛋白原: [4.62, 3.4, 14], 葡萄糖: [7.8, 5.8, 6] }
  },
  短暂性脑缺血发作: {
    departments: ['神经内科'],
    ages: [45, 82],
    complaints: ['发作性右手无力2次，每次约10分钟', '一过性言语不能1次'],
    symptomDays: 1,
    stayDays: 6,
    careLevel: 2,
    comorbidities: ['高血压病', '高脂血症'],
    progressNotes: ['查体无定位体征，颈动脉超声示左侧颈内动脉斑块。予双抗治疗。', '未再发作。'],
    labs: { 低密度脂蛋白胆固醇: 3.72 }
  },
  帕金森病: {
    departments: ['神经内科', '康复医学科'],
    ages: [58, 86],
    complaints: ['右手抖动4年，行动迟缓加重2月', '起步困难、易跌倒1月'],
    symptomYears: 5,
    stayDays: 10,
    careLevel: 2,
    progressNotes: ['面具脸，四肢肌张力齿轮样增高。调整左旋多巴剂量。', '“关”期缩短，步态改善。']
  },

  // 内分泌科
  '2型糖尿病': {
    departments: ['内分泌科'],
    ages: [36, 84],
    complaints: ['口干多饮6年，血糖控制不佳1月', '体重下降8公斤，多尿2月'],
    symptomYears: 8,
    stayDays: 8,
    careLevel: 2,
    comorbidities: ['高血压病', '高脂血症'],
    progressNotes: [
      '随机血糖18.6mmol/L，改用基础加餐时胰岛素，监测7点血糖。',
      '空腹血糖7-8mmol/L，无低血糖。',
      '胰岛素减量，宣教注射技术与饮食。'
    ],
    labs: { 葡萄糖: [14.6, 7.8, 8], 糖化血红蛋白: 9.6, 尿葡萄糖: ['3+', '阴性', 8], 甘油三酯: 2.42 }
  },
  糖尿病酮症酸中毒: {
    departments: ['内分泌科'],
    ages: [20, 68],
    complaints: ['恶心呕吐2天，意识模糊2小时', '停用胰岛素5天，乏力、呕吐1天'],
    symptomDays: 2,
    stayDays: 8,
    careLevel: 1,
    condition: '病危',
    comorbidities: ['2型糖尿病'],
    progressNotes: [
      '深大呼吸，血酮升高。小剂量胰岛素持续静滴，补液、补钾。',
      '酮体转阴，神志清楚，改皮下胰岛素。',
      '血糖平稳，完善并发症筛查。'
    ],
    labs: {
      葡萄糖: [28.6, 8.6, 4],
      糖化血红蛋白: 12.4,
      尿酮体: ['3+', '阴性', 2],
      尿葡萄糖: ['4+', '1+', 5],
      酸碱度: [7.18, 7.4, 2],
      二氧化碳分压: [22, 39, 2],
      钾: [5.8, 4.1, 2],
      钠: [130, 139, 3]
    }
  },
  甲状腺功能亢进症: {
    departments: ['内分泌科'],
    ages: [20, 62],
    sex: '女',
    complaints: ['心悸、多汗、消瘦3月', '手抖、怕热2月，体重下降6公斤'],
    symptomDays: 80,
    stayDays: 7,
    careLevel: 2,
    progressNotes: ['甲状腺Ⅱ度肿大，心率112次/分。予甲巯咪唑、普萘洛尔。', '心悸减轻，监测血常规、肝功能。'],
    labs: {
      促甲状腺激素: 0.005,
      游离三碘甲状腺原氨酸: [24.6, 6.4, 60],
      游离甲状腺素: [62.4, 20, 60]
    }
  },

  // 肾内科
  慢性肾脏病5期: {
    departments: ['肾内科'],
    ages: [38, 82],
    complaints: ['血肌酐升高5年，乏力、纳差2周', '规律血液透析3年，胸闷1天'],
    symptomYears: 4,
    stayDays: 10,
    careLevel: 1,
    condition: '病重',
    operation: ['动静脉内瘘成形术', 4],
    comorbidities: ['高血压病'],
    progressNotes: [
      '贫血貌，颜面水肿。行血液透析，纠正高钾及贫血。',
      '透析后乏力改善，血压148/86mmHg。',
      '内瘘震颤良好，每周透析3次。'
    ],
    labs: {
      肌酐: 862,
      尿素: 28.4,
      尿酸: 532,
      钾: [6.4, 5.1, 4],
      钙: 1.96,
      血红蛋白: 84,
      尿蛋白: '3+'
    }
  },
  慢性肾脏病3期: {
    ages: [50, 90],
    symptomYears: 5,
    labs: { 肌酐: 148, 尿素: 10.6, 尿酸: 468, 尿蛋白: '2+' }
  },
  肾病综合征: {
    departments: ['肾内科'],
    ages: [18, 72],
    complaints: ['双下肢水肿3周', '颜面及双下肢水肿、泡沫尿1月'],
    symptomDays: 22,
    stayDays: 12,
    careLevel: 2,
    operation: ['肾穿刺活检术', 3],
    progressNotes: [
      '双下肢凹陷性水肿，24小时尿蛋白定量8.6g。完善肾穿刺。',
      '病理示膜性肾病，予激素联合免疫抑制剂。',
      '水肿减轻，尿量增加。'
    ],
    labs: {
      白蛋白: [21.4, 27.8, 14],
      尿蛋白: '4+',
      低密度脂蛋白胆固醇: 5.86,
      'D-二聚体': 1.68
    }
  },

  // 血液内科
  急性髓系白血病: {
    departments: ['血液内科'],
    ages: [18, 74],
    complaints: ['乏力、牙龈出血2周', '发热伴皮肤瘀斑1周'],
    symptomDays: 12,
    stayDays: 28,
    careLevel: 1,
    condition: '病重',
    progressNotes: [
      '骨髓原始细胞68%，予去甲氧柔红霉素联合阿糖胞苷诱导化疗。',
      '骨髓抑制期，层流床保护，输注血小板。',
      '体温正常，血象开始恢复，拟复查骨髓。'
    ],
    labs: {
      白细胞计数: [46.8, 1.2, 9],
      血红蛋白: [66, 78, 12],
      血小板计数: [18, 26, 12],
      尿酸: [582, 320, 6]
    }
  },
  免疫性血小板减少症: {
    departments: ['血液内科'],
    ages: [18, 70],
    complaints: ['皮肤瘀点、牙龈出血3天', '月经量增多2月，皮肤瘀斑1周'],
    symptomDays: 5,
    stayDays: 9,
    careLevel: 1,
    progressNotes: ['四肢散在瘀点，予大剂量地塞米松及丙种球蛋白。', '无新发出血点，血小板上升。'],
    labs: { 血小板计数: [8, 96, 10] }
  },
  多发性骨髓瘤: {
    departments: ['血液内科'],
    ages: [52, 80],
    complaints: ['腰背痛3月，乏力1月'],
    symptomDays: 90,
    stayDays: 12,
    careLevel: 2,
    progressNotes: ['骨髓浆细胞36%，予硼替佐米方案化疗。', '腰痛减轻，无周围神经病变加重。'],
    labs: { 血红蛋白: 82, 肌酐: 162, 钙: [2.86, 2.4, 8], 白蛋白: 31.2, 红细胞沉降率: 112 }
  },

  // 感染性疾病科
  慢性乙型病毒性肝炎: {
    departments: ['感染性疾病科'],
    ages: [24, 66],
    complaints: ['乏力、纳差2周，尿黄3天'],
    symptomYears: 12,
    stayDays: 12,
    careLevel: 2,
    progressNotes: ['巩膜轻度黄染，予恩替卡韦抗病毒及保肝治疗。', '食欲好转，黄疸消退。'],
    labs: {
      丙氨酸氨基转移酶: [486, 68, 14],
      天门冬氨酸氨基转移酶: [312, 52, 14],
      总胆红素: [48.6, 19, 12],
      乙肝表面抗原: '阳性'
    }
  },
  肺结核: {
    departments: ['感染性疾病科'],
    ages: [18, 80],
    complaints: ['咳嗽、低热、盗汗1月', '痰中带血1周'],
    symptomDays: 30,
    stayDays: 16,
    careLevel: 2,
    progressNotes: ['CT示右上肺空洞，呼吸道隔离，予四联抗结核治疗。', '体温正常，监测肝功能。'],
    labs: { 红细胞沉降率: 68, C反应蛋白: 32, 白蛋白: 35.6, 痰涂片: '抗酸杆菌阳性（2+）' }
  },

  // 普外科
  急性结石性胆囊炎: {
    departments: ['普外科'],
    ages: [28, 80],
    complaints: ['右上腹痛伴发热1天', '进食油腻后右上腹绞痛8小时'],
    symptomDays: 1,
    stayDays: 6,
    careLevel: 2,
    operation: ['腹腔镜胆囊切除术', 1],
    progressNotes: [
      '墨菲征阳性，超声示胆囊多发结石、壁厚。予抗感染，完善术前准备。',
      '腹腔镜胆囊切除顺利，腹腔引流少量淡血性液。',
      '恢复饮食，拔除引流管。'
    ],
    labs: {
      白细胞计数: [14.6, 7.2, 5],
      中性粒细胞百分比: [86.4, 66, 5],
      C反应蛋白: [88, 8.5, 7],
      总胆红素: [32.8, 15, 4],
      'γ-谷氨酰转移酶': [156, 52, 8]
    }
  },
  急性阑尾炎: {
    departments: ['普外科'],
    ages: [12, 68],
    complaints: ['转移性右下腹痛12小时', '右下腹痛伴发热1天'],
    symptomDays: 0.6,
    stayDays: 5,
    careLevel: 2,
    operation: ['腹腔镜阑尾切除术', 0],
    progressNotes: [
      '右下腹固定压痛、反跳痛，急诊行腹腔镜阑尾切除。',
      '已排气，进流质饮食。',
      '切口愈合良好，无发热。'
    ],
    labs: { 白细胞计数: [16.2, 7, 4], 中性粒细胞百分比: [89.2, 65, 4], C反应蛋白: [64, 7, 6] }
  },
  结肠恶性肿瘤: {
    departments: ['普外科'],
    ages: [46, 84],
    complaints: ['大便带血2月', '排便习惯改变3月，体重下降5公斤'],
    symptomDays: 75,
    stayDays: 14,
    careLevel: 1,
    operation: ['腹腔镜结肠癌根治术', 5],
    comorbidities: ['高血压病', '2型糖尿病'],
    progressNotes: [
      '肠镜示乙状结肠肿物，病理为腺癌。完善分期检查，肠道准备。',
      '手术顺利，淋巴结清扫15枚，禁食、肠外营养。',
      '肛门排气，逐步恢复饮食。'
    ],
    labs: {
      癌胚抗原: 28.6,
      糖类抗原199: 86.4,
      血红蛋白: 92,
      粪便隐血: '阳性',
      白蛋白: 35.1
    }
  },
  腹股沟疝: {
    departments: ['普外科'],
    ages: [45, 84],
    sex: '男',
    complaints: ['右侧腹股沟可复性包块1年'],
    symptomYears: 1,
    stayDays: 3,
    careLevel: 3,
    operation: ['腹腔镜疝修补术', 1],
    comorbidities: ['高血压病'],
    progressNotes: ['包块站立时突出，平卧可回纳。完善术前检查。', '术后下床活动，切口无渗血。']
  },

  // 骨科
  股骨颈骨折: {
    departments: ['骨科'],
    ages: [66, 93],
    complaints: ['跌倒致左髋疼痛、活动受限5小时', '滑倒后右髋部疼痛1天'],
    symptomDays: 0.5,
    stayDays: 10,
    careLevel: 1,
    operation: ['人工股骨头置换术', 3],
    comorbidities: ['高血压病', '骨质疏松症', '冠心病'],
    progressNotes: [
      '患肢短缩外旋，X线示股骨颈头下型骨折。皮牵引，预防血栓。',
      '置换手术顺利，术中出血200mL。',
      '助行器辅助下部分负重行走。'
    ],
    labs: {
      血红蛋白: [108, 94, 5],
      'D-二聚体': [6.42, 2.1, 12],
      C反应蛋白: [24, 46, 4]
    }
  },
  骨质疏松症: { ages: [60, 95], symptomYears: 6, labs: { 钙: 2.06 } },
  腰椎间盘突出症: {
    departments: ['骨科'],
    ages: [28, 70],
    complaints: ['腰痛伴左下肢放射痛2月', '弯腰搬物后腰痛、右下肢麻木2周'],
    symptomDays: 45,
    stayDays: 8,
    careLevel: 2,
    operation: ['椎间孔镜下髓核摘除术', 3],
    progressNotes: [
      '直腿抬高试验阳性，MRI示L4/5椎间盘突出。卧床、脱水、止痛。',
      '下肢放射痛明显减轻。',
      '佩戴腰围下床，指导腰背肌锻炼。'
    ]
  },
  膝关节骨性关节炎: {
    departments: ['骨科'],
    ages: [58, 82],
    complaints: ['双膝疼痛8年，行走困难半年'],
    symptomYears: 8,
    stayDays: 9,
    careLevel: 2,
    operation: ['全膝关节置换术', 2],
    comorbidities: ['高血压病', '2型糖尿病'],
    progressNotes: [
      '膝内翻畸形，X线示关节间隙消失。',
      '全膝置换顺利，镇痛泵止痛。',
      '膝关节屈曲达95°，助行器行走。'
    ],
    labs: { 血红蛋白: [122, 101, 5], 红细胞沉降率: 34 }
  },
  胫骨平台骨折: {
    departments: ['骨科'],
    ages: [20, 66],
    complaints: ['车祸致右膝肿痛3小时', '高处坠落致左膝疼痛、畸形2小时'],
    symptomDays: 0.2,
    stayDays: 14,
    careLevel: 2,
    operation: ['切开复位钢板内固定术', 6],
    progressNotes: [
      '膝部肿胀，CT示Schatzker Ⅴ型骨折，跟骨牵引消肿。',
      '切开复位内固定顺利。',
      '切口干燥，开始膝关节被动活动。'
    ],
    labs: { 'D-二聚体': [4.86, 1.2, 12], 血红蛋白: [124, 108, 7], 白细胞计数: [11.4, 7, 5] }
  },

  // 神经外科
  脑出血: {
    departments: ['神经外科', '重症医学科'],
    ages: [42, 82],
    complaints: ['突发头痛、左侧肢体偏瘫2小时', '意识不清3小时'],
    symptomDays: 0.1,
    stayDays: 18,
    careLevel: 0,
    condition: '病危',
    operation: ['颅内血肿清除术', 0],
    comorbidities: ['高血压病'],
    progressNotes: [
      'CT示右侧基底节区出血约45mL，急诊行血肿清除。',
      '浅昏迷，气管插管，控制血压、脱水降颅压。',
      '呼之睁眼，拔除气管插管，开始康复。'
    ],
    labs: { 白细胞计数: [15.8, 8.4, 9], 葡萄糖: [11.2, 6, 8], 钠: [136, 148, 4], 白蛋白: [38, 32, 8] }
  },
  慢性硬膜下血肿: {
    departments: ['神经外科'],
    ages: [62, 90],
    complaints: ['头痛、行走不稳1周，2月前有跌倒史'],
    symptomDays: 8,
    stayDays: 8,
    careLevel: 1,
    operation: ['硬膜下血肿钻孔引流术', 1],
    comorbidities: ['高血压病'],
    progressNotes: [
      'CT示左侧额颞顶硬膜下血肿，中线右移8mm。',
      '钻孔引流暗红色血性液120mL，头痛消失。',
      '拔除引流管，步态平稳。'
    ]
  },
  脑膜瘤: {
    departments: ['神经外科'],
    ages: [38, 74],
    complaints: ['反复头痛半年，右眼视物模糊1月'],
    symptomDays: 180,
    stayDays: 14,
    careLevel: 1,
    operation: ['开颅脑膜瘤切除术', 4],
    progressNotes: [
      'MRI示右额凸面占位，明显强化。',
      '肿瘤全切，术后转监护病房1天。',
      '神志清楚，无癫痫发作。'
    ]
  },

  // 泌尿外科
  前列腺增生: {
    departments: ['泌尿外科'],
    ages: [60, 88],
    sex: '男',
    complaints: ['排尿困难3年，尿潴留1天', '夜尿增多、尿线变细2年'],
    symptomYears: 4,
    stayDays: 7,
    careLevel: 2,
    operation: ['经尿道前列腺电切术', 2],
    comorbidities: ['高血压病'],
    progressNotes: [
      '残余尿180mL，留置导尿。',
      '电切顺利，膀胱持续冲洗，冲洗液淡红。',
      '拔除尿管，排尿通畅。'
    ],
    labs: { 总前列腺特异性抗原: 6.48, 尿白细胞: '1+' }
  },
  输尿管结石: {
    departments: ['泌尿外科'],
    ages: [22, 66],
    complaints: ['左腰部绞痛4小时', '右侧腰痛伴肉眼血尿1天'],
    symptomDays: 0.5,
    stayDays: 4,
    careLevel: 2,
    operation: ['输尿管软镜碎石术', 1],
    comorbidities: ['高尿酸血症'],
    progressNotes: ['左肾区叩痛，CT示输尿管上段结石0.9cm。解痉止痛。', '软镜碎石顺利，留置双J管。'],
    labs: { 尿潜血: ['3+', '1+', 4], 尿白细胞: '1+', 肌酐: [126, 84, 4] }
  },
  前列腺恶性肿瘤: {
    departments: ['泌尿外科'],
    ages: [62, 86],
    sex: '男',
    complaints: ['体检发现前列腺特异性抗原升高1月'],
    symptomDays: 35,
    stayDays: 9,
    careLevel: 1,
    operation: ['腹腔镜前列腺癌根治术', 3],
    comorbidities: ['高血压病'],
    progressNotes: [
      '穿刺病理Gleason 4+3，骨扫描未见转移。',
      '根治术顺利，留置导尿。',
      '恢复饮食，引流量减少。'
    ],
    labs: { 总前列腺特异性抗原: [36.8, 0.05, 8] }
  },

  // 胸外科
  肺恶性肿瘤: {
    departments: ['胸外科'],
    ages: [46, 80],
    complaints: ['体检发现左上肺结节1月', '痰中带血3周'],
    symptomDays: 30,
    stayDays: 10,
    careLevel: 1,
    operation: ['胸腔镜肺叶切除术', 3],
    comorbidities: ['高血压病', '冠心病'],
    progressNotes: [
      'CT示左上肺分叶状结节2.4cm，肺功能可耐受手术。',
      '肺叶切除及淋巴结清扫顺利，胸腔引流通畅。',
      '肺复张良好，拔除胸管。'
    ],
    labs: { 癌胚抗原: 16.8, C反应蛋白: 18 }
  },
  自发性气胸: {
    departments: ['胸外科'],
    ages: [16, 34],
    sex: '男',
    complaints: ['突发右侧胸痛、气促3小时', '打篮球后左侧胸痛1天'],
    symptomDays: 0.3,
    stayDays: 5,
    careLevel: 2,
    operation: ['胸腔闭式引流术', 0],
    progressNotes: ['右肺压缩约50%，行胸腔闭式引流。', '引流瓶无气泡逸出，复查胸片肺复张。'],
    labs: { 氧分压: [74, 95, 2] }
  },
  食管恶性肿瘤: {
    departments: ['胸外科'],
    ages: [50, 78],
    complaints: ['进行性吞咽困难2月'],
    symptomDays: 62,
    stayDays: 16,
    careLevel: 1,
    operation: ['胸腹腔镜联合食管癌根治术', 5],
    progressNotes: [
      '胃镜示食管中段肿物，病理为鳞癌。肠内营养支持。',
      '手术顺利，转监护病房。',
      '吻合口造影无瘘，试饮水。'
    ],
    labs: { 白蛋白: 33.4, 血红蛋白: 104 }
  },

  // 肿瘤科
  乳腺恶性肿瘤: {
    departments: ['肿瘤科'],
    ages: [32, 74],
    sex: '女',
    complaints: ['左乳癌术后2月，拟行第3次化疗', '右乳癌术后，返院化疗'],
    symptomDays: 75,
    stayDays: 4,
    careLevel: 2,
    progressNotes: ['无化疗禁忌，予第3周期TC方案。', '轻度恶心，无骨髓抑制发热。'],
    labs: { 白细胞计数: 2.86, 中性粒细胞百分比: 38.6, 血红蛋白: 102, 糖类抗原125: 42.6 }
  },
  胃恶性肿瘤: {
    departments: ['肿瘤科'],
    ages: [44, 80],
    complaints: ['胃癌术后3月，返院化疗', '上腹不适3月，确诊胃癌1周'],
    symptomDays: 95,
    stayDays: 6,
    careLevel: 2,
    progressNotes: ['予SOX方案化疗，营养科会诊。', '进食半流质，体重稳定。'],
    labs: { 癌胚抗原: 22.4, 糖类抗原199: 124, 血红蛋白: 88, 白蛋白: 34.6, 白细胞计数: 3.1 }
  },

  晚期肺腺癌: {
    departments: ['肿瘤科'],
    ages: [42, 80],
    complaints: ['确诊肺腺癌8月，返院行第5次化疗', '肺腺癌骨转移，腰痛加重1周'],
    symptomDays: 240,
    stayDays: 6,
    careLevel: 2,
    comorbidities: ['高血压病', '冠心病'],
    progressNotes: ['予培美曲塞联合卡铂化疗，止痛药加量。', '疼痛评分由6分降至2分，食欲稍差。'],
    labs: { 癌胚抗原: 86.2, 血红蛋白: 96, 白细胞计数: 3.02, 血小板计数: 108, 白蛋白: 34.2 }
  },
  鼻咽恶性肿瘤: {
    departments: ['肿瘤科'],
    ages: [34, 70],
    complaints: ['回缩性血涕2月，确诊鼻咽癌2周'],
    symptomDays: 75,
    stayDays: 20,
    careLevel: 2,
    progressNotes: ['调强放疗联合顺铂同步化疗。', '放疗第15次，口腔黏膜炎Ⅱ度，予含漱及营养支持。'],
    labs: { 白细胞计数: 3.24, 血红蛋白: 112 }
  },

  // 重症医学科
  脓毒性休克: {
    departments: ['重症医学科'],
    ages: [42, 88],
    complaints: ['高热、寒战2天，血压下降3小时'],
    symptomDays: 2,
    stayDays: 14,
    careLevel: 0,
    condition: '病危',
    comorbidities: ['2型糖尿病', '高血压病'],
    progressNotes: [
      '去甲肾上腺素维持血压，液体复苏，美罗培南抗感染。',
      '乳酸下降，血管活性药减量。',
      '停用血管活性药，脱机训练。'
    ],
    labs: {
      白细胞计数: [24.8, 10.2, 9],
      中性粒细胞百分比: [94.6, 78, 9],
      血小板计数: [58, 132, 10],
      C反应蛋白: [246, 32, 10],
      降钙素原: [46.2, 0.9, 9],
      '白介素-6': [1260, 38, 8],
      乳酸: [6.8, 1.4, 4],
      酸碱度: [7.22, 7.4, 3],
      肌酐: [286, 118, 9],
      总胆红素: [42, 18, 9],
      细菌培养: '大肠埃希菌生长，ESBL阳性'
    }
  },
  重症肺炎: {
    departments: ['重症医学科'],
    ages: [38, 88],
    complaints: ['发热、咳嗽5天，呼吸困难1天'],
    symptomDays: 5,
    stayDays: 16,
    careLevel: 0,
    condition: '病危',
    comorbidities: ['高血压病', '2型糖尿病'],
    progressNotes: [
      '氧合指数126，气管插管机械通气，俯卧位治疗。',
      '氧合改善，痰量减少。',
      '拔除气管插管，高流量吸氧。'
    ],
    labs: {
      氧分压: [48, 86, 10],
      白细胞计数: [18.6, 9, 10],
      中性粒细胞百分比: [92.1, 72, 10],
      C反应蛋白: [212, 24, 11],
      降钙素原: [12.6, 0.3, 9],
      乳酸: [3.1, 1.2, 4],
      白蛋白: 29.8,
      细菌培养: '肺炎克雷伯菌生长'
    }
  },

  // 妇科
  子宫平滑肌瘤: {
    departments: ['妇科'],
    ages: [32, 52],
    sex: '女',
    complaints: ['月经量增多1年，乏力1月'],
    symptomYears: 1,
    stayDays: 7,
    careLevel: 2,
    operation: ['腹腔镜子宫肌瘤切除术', 2],
    progressNotes: ['超声示子宫前壁肌瘤6.2cm，纠正贫血。', '肌瘤切除顺利，术后排气。'],
    labs: { 血红蛋白: 78 }
  },
  异位妊娠: {
    departments: ['妇科'],
    ages: [20, 42],
    sex: '女',
    complaints: ['停经48天，右下腹痛6小时', '停经50天，阴道少量流血2天'],
    symptomDays: 1,
    stayDays: 5,
    careLevel: 1,
    operation: ['腹腔镜输卵管切除术', 0],
    progressNotes: ['后穹窿穿刺抽出不凝血，急诊手术。', '腹痛消失，监测人绒毛膜促性腺激素下降。'],
    labs: { 人绒毛膜促性腺激素: [2860, 84, 9], 血红蛋白: [86, 98, 8] }
  },
  卵巢囊肿: {
    departments: ['妇科'],
    ages: [20, 56],
    sex: '女',
    complaints: ['体检发现右附件包块2月'],
    symptomDays: 60,
    stayDays: 5,
    careLevel: 2,
    operation: ['腹腔镜卵巢囊肿剥除术', 2],
    progressNotes: ['超声示右卵巢囊肿5.6cm。', '囊肿剥除顺利，病理良性。'],
    labs: { 糖类抗原125: 68.4 }
  },

  // 产科
  足月妊娠: {
    departments: ['产科'],
    ages: [22, 40],
    sex: '女',
    complaints: ['停经39+2周，不规则下腹痛5小时', '停经40周，阴道流液2小时'],
    symptomDays: 0.2,
    stayDays: 4,
    careLevel: 2,
    progressNotes: ['规律宫缩，顺产一活婴，Apgar评分10分。', '子宫收缩好，恶露不多，母乳喂养。'],
    labs: { 血红蛋白: 106, 'D-二聚体': 2.16, 白细胞计数: [12.2, 8.8, 4], 碱性磷酸酶: 186 }
  },
  子痫前期: {
    departments: ['产科'],
    ages: [24, 42],
    sex: '女',
    complaints: ['停经36周，血压升高1周，头痛1天'],
    symptomDays: 7,
    stayDays: 8,
    careLevel: 1,
    condition: '病重',
    operation: ['子宫下段剖宫产术', 1],
    progressNotes: [
      '血压168/108mmHg，硫酸镁解痉、降压。',
      '剖宫产一活婴，血压下降。',
      '血压136/84mmHg，无头痛。'
    ],
    labs: { 尿蛋白: ['3+', '1+', 6], 血小板计数: [98, 146, 6], 尿酸: 486, 白蛋白: 30.4 }
  },
  新生儿黄疸: {
    ages: [0, 0],
    stayDays: 4,
    careLevel: 1,
    progressNotes: ['经皮胆红素升高，予蓝光照射。', '皮肤黄染减轻，吃奶好。'],
    labs: { 总胆红素: [246, 132, 4] }
  },
  正常新生儿: {
    ages: [0, 0],
    stayDays: 4,
    careLevel: 2,
    progressNotes: ['反应好，哭声响，吸吮有力，已接种乙肝疫苗。']
  },

  // 儿科
  支气管肺炎: {
    departments: ['儿科'],
    ages: [0, 6],
    complaints: ['发热、咳嗽3天，气促半天', '咳嗽、喘息4天'],
    symptomDays: 3,
    stayDays: 7,
    careLevel: 2,
    progressNotes: ['双肺可闻中细湿啰音，予抗感染、雾化。', '体温正常，咳嗽减轻。'],
    labs: { 白细胞计数: [14.2, 8.6, 6], C反应蛋白: [36, 4, 6] }
  },
  急性胃肠炎: {
    departments: ['儿科'],
    ages: [0, 12],
    complaints: ['呕吐、水样便2天', '腹泻8次，尿少半天'],
    symptomDays: 2,
    stayDays: 4,
    careLevel: 2,
    progressNotes: ['轻度脱水，予口服补液盐及静脉补液。', '呕吐停止，大便转稠。'],
    labs: { 粪便性状: ['黄色水样便', '黄色软便', 4], 钾: [3.1, 4.2, 2], 钠: [133, 139, 2] }
  },
  川崎病: {
    departments: ['儿科'],
    ages: [1, 5],
    complaints: ['发热6天，皮疹、结膜充血3天'],
    symptomDays: 6,
    stayDays: 9,
    careLevel: 1,
    progressNotes: ['杨梅舌、手足硬肿，予丙种球蛋白及阿司匹林。', '体温正常，心脏超声未见冠脉扩张。'],
    labs: { 白细胞计数: [18.4, 9, 8], C反应蛋白: [112, 8, 9], 血小板计数: [386, 562, 8], 红细胞沉降率: 78 }
  },

  // 康复医学科、中医科
  脑梗死恢复期: {
    departments: ['康复医学科', '中医科'],
    ages: [50, 86],
    complaints: ['左侧肢体活动不利2月', '脑梗死后言语不清、右侧偏瘫1月'],
    symptomDays: 50,
    stayDays: 24,
    careLevel: 2,
    comorbidities: ['高血压病', '高脂血症', '2型糖尿病'],
    progressNotes: [
      '左侧Brunnstrom Ⅲ期，制订运动、作业治疗计划。',
      '坐位平衡3级，可独立转移。',
      '四脚拐辅助下步行50米。'
    ]
  },
  骨折术后康复: {
    departments: ['康复医学科'],
    ages: [24, 82],
    complaints: ['左股骨骨折术后6周，膝关节活动受限'],
    symptomDays: 42,
    stayDays: 20,
    careLevel: 2,
    comorbidities: ['骨质疏松症'],
    progressNotes: ['膝关节屈曲70°，予关节松动、肌力训练。', '膝关节屈曲105°，部分负重行走。']
  },
  周围性面神经麻痹: {
    departments: ['中医科'],
    ages: [20, 72],
    complaints: ['受凉后右侧口眼歪斜3天'],
    symptomDays: 3,
    stayDays: 14,
    careLevel: 3,
    progressNotes: ['右侧额纹消失、闭目不全，予针刺、牵正散加减。', '额纹恢复，闭目露白减小。']
  },
  慢性萎缩性胃炎: {
    departments: ['中医科', '消化内科'],
    ages: [40, 78],
    complaints: ['反复上腹胀痛3年，加重2周'],
    symptomYears: 3,
    stayDays: 8,
    careLevel: 3,
    progressNotes: ['舌淡苔白，脉弦细，证属肝胃不和，予柴胡疏肝散加减。', '胃脘胀痛减轻，食欲增加。']
  }
} satisfies Record<string, Illness>
