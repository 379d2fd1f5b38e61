import type { PatientCase } from '../patient'

/** Patients described in detail. The wards are filled up with invented ones. */
export const patientCases: (PatientCase & { department: string })[] = [
  {
    department: '心血管内科',
    name: '周建国',
    sex: '男',
    age: 68,
    illness: '急性ST段抬高型心肌梗死',
    comorbidities: ['高血压病', '2型糖尿病'],
    admittedDaysAgo: 3,
    complaint: '晨练时突发胸骨后压榨样疼痛3小时',
    allergy: '青霉素',
    careLevel: 1,
    condition: '病重',
    progressNotes: [
      '急诊冠脉造影示前降支近段完全闭塞，植入支架1枚，术后TIMI血流3级。',
      '夜间短阵室性早搏，补钾补镁后消失，胸痛未再发。',
      '床旁活动无不适，心脏彩超左室射血分数48%。'
    ]
  },
  {
    department: '心血管内科',
    name: '陈秀英',
    sex: '女',
    age: 76,
    illness: '慢性心力衰竭急性加重',
    comorbidities: ['冠心病', '心房颤动', '慢性肾脏病3期'],
    admittedDaysAgo: 6,
    complaint: '反复胸闷气促8年，不能平卧、双下肢水肿1周',
    allergy: '磺胺类',
    careLevel: 1,
    condition: '病重'
  },
  {
    department: '心血管内科',
    name: '吴志强',
    sex: '男',
    age: 54,
    illness: '不稳定型心绞痛',
    comorbidities: ['高脂血症'],
    admittedDaysAgo: 1,
    complaint: '爬楼后胸闷半月，静息时发作2次',
    progressNotes: ['胸闷持续5-10分钟，含服硝酸甘油缓解。拟明日行冠状动脉造影。']
  },
  {
    department: '心血管内科',
    name: '郑玉珍',
    sex: '女',
    age: 81,
    illness: '三度房室传导阻滞',
    comorbidities: ['高血压病'],
    admittedDaysAgo: 2,
    complaint: '反复黑矇1月，晕厥伴额部擦伤1次',
    careLevel: 1,
    condition: '病重',
    labs: { 'Rh(D)血型': '阴性', ABO血型: 'AB型' }
  },
  {
    department: '心血管内科',
    name: '何俊杰',
    sex: '男',
    age: 46,
    illness: '高血压病',
    comorbidities: ['高尿酸血症'],
    admittedDaysAgo: 0,
    complaint: '头痛2天，门诊测血压198/116mmHg',
    allergy: '头孢类'
  },
  {
    department: '心血管内科',
    name: '宋桂兰',
    sex: '女',
    age: 72,
    illness: '心房颤动',
    comorbidities: ['高血压病', '2型糖尿病'],
    admittedDaysAgo: 3
  },
  {
    department: '心血管内科',
    name: '唐庆丰',
    sex: '男',
    age: 59,
    illness: '急性ST段抬高型心肌梗死',
    comorbidities: ['高脂血症'],
    admittedDaysAgo: 8,
    careLevel: 2,
    condition: '',
    progressNotes: [
      '下壁心肌梗死，右冠中段植入支架1枚。',
      '停用心电监护，步行200米心率92次/分。',
      '一般情况好，拟明日出院，已预约心脏康复门诊。'
    ]
  },
  {
    department: '心血管内科',
    name: '冯永康',
    sex: '男',
    age: 83,
    illness: '慢性心力衰竭急性加重',
    comorbidities: ['冠心病', '前列腺增生'],
    admittedDaysAgo: 12,
    complaint: '出院10天后再发气促、尿少3天',
    careLevel: 2,
    condition: ''
  },
  {
    department: '心血管内科',
    name: '许承志',
    sex: '男',
    age: 38,
    illness: '急性ST段抬高型心肌梗死',
    comorbidities: ['高脂血症'],
    admittedDaysAgo: 0,
    complaint: '熬夜后持续胸痛、大汗1小时，途中室颤1次',
    careLevel: 0,
    condition: '病危',
    progressNotes: [
      '急诊途中室颤，电除颤1次转复。左主干至前降支植入支架1枚，置主动脉内球囊反搏，转心脏监护室。'
    ]
  },
  {
    department: '心血管内科',
    name: '欧阳淑芬',
    sex: '女',
    age: 66,
    illness: '不稳定型心绞痛',
    comorbidities: ['高血压病', '2型糖尿病'],
    admittedDaysAgo: 4
  },

  {
    department: '呼吸与危重症医学科',
    name: '曹广田',
    sex: '男',
    age: 79,
    illness: '慢性阻塞性肺疾病急性加重',
    comorbidities: ['高血压病'],
    admittedDaysAgo: 4,
    complaint: '反复咳嗽咳痰20年，受凉后气促、嗜睡2天',
    careLevel: 1,
    condition: '病危'
  },
  {
    department: '呼吸与危重症医学科',
    name: '刘思雨',
    sex: '女',
    age: 27,
    illness: '社区获得性肺炎',
    admittedDaysAgo: 3,
    complaint: '淋雨后高热、咳嗽3天',
    allergy: '阿奇霉素'
  },
  {
    department: '呼吸与危重症医学科',
    name: '韩惠芳',
    sex: '女',
    age: 64,
    illness: '急性肺栓塞',
    comorbidities: ['高血压病'],
    admittedDaysAgo: 2,
    complaint: '膝关节置换术后2周，突发气促、晕厥1次',
    careLevel: 1,
    condition: '病危'
  },
  {
    department: '呼吸与危重症医学科',
    name: '罗一鸣',
    sex: '男',
    age: 21,
    illness: '支气管哮喘急性发作',
    admittedDaysAgo: 1,
    allergy: '尘螨、虾蟹'
  },
  {
    department: '呼吸与危重症医学科',
    name: '孙德福',
    sex: '男',
    age: 85,
    illness: '慢性阻塞性肺疾病急性加重',
    comorbidities: ['冠心病', '前列腺增生'],
    admittedDaysAgo: 15,
    careLevel: 1,
    condition: '病重'
  },

  {
    department: '康复医学科',
    name: '蒋美华',
    sex: '女',
    age: 63,
    illness: '脑梗死恢复期',
    comorbidities: ['高血压病', '2型糖尿病'],
    admittedDaysAgo: 18,
    complaint: '左侧肢体活动不利2月，左肩疼痛1周'
  },
  {
    department: '康复医学科',
    name: '魏磊',
    sex: '男',
    age: 34,
    illness: '骨折术后康复',
    admittedDaysAgo: 9,
    complaint: '车祸致右股骨骨折术后6周，右膝屈曲受限'
  },
  {
    department: '康复医学科',
    name: '苏文斌',
    sex: '男',
    age: 71,
    illness: '脑梗死恢复期',
    comorbidities: ['心房颤动'],
    admittedDaysAgo: 2,
    complaint: '失语、右侧偏瘫40天',
    allergy: '碘造影剂'
  },

  {
    department: '消化内科',
    name: '姚国强',
    sex: '男',
    age: 49,
    illness: '急性胰腺炎',
    comorbidities: ['高脂血症'],
    admittedDaysAgo: 2,
    complaint: '聚餐饮酒后持续上腹痛8小时',
    careLevel: 1,
    condition: '病重'
  },
  {
    department: '消化内科',
    name: '范长林',
    sex: '男',
    age: 58,
    illness: '肝硬化失代偿期',
    admittedDaysAgo: 7,
    complaint: '乙肝病史30年，腹胀、尿少2周'
  },
  {
    department: '神经内科',
    name: '谢凤英',
    sex: '女',
    age: 74,
    illness: '急性脑梗死',
    comorbidities: ['高血压病', '心房颤动'],
    admittedDaysAgo: 1,
    complaint: '晨起发现右侧肢体无力、言语不清3小时',
    careLevel: 1,
    condition: '病重'
  },
  {
    department: '神经内科',
    name: '邓卫东',
    sex: '男',
    age: 66,
    illness: '短暂性脑缺血发作',
    comorbidities: ['高脂血症'],
    admittedDaysAgo: 3
  },
  { department: '神经内科', name: '金素琴', sex: '女', age: 70, illness: '帕金森病', admittedDaysAgo: 6 },
  {
    department: '内分泌科',
    name: '崔静',
    sex: '女',
    age: 31,
    illness: '甲状腺功能亢进症',
    admittedDaysAgo: 2,
    complaint: '产后8月，心悸、手抖、消瘦2月'
  },
  {
    department: '内分泌科',
    name: '陆保平',
    sex: '男',
    age: 57,
    illness: '2型糖尿病',
    comorbidities: ['高血压病', '高脂血症'],
    admittedDaysAgo: 4,
    complaint: '血糖升高11年，双足麻木1月'
  },
  {
    department: '肾内科',
    name: '石水根',
    sex: '男',
    age: 62,
    illness: '慢性肾脏病5期',
    comorbidities: ['高血压病'],
    admittedDaysAgo: 5,
    careLevel: 1,
    condition: '病重'
  },
  {
    department: '肾内科',
    name: '姜欣怡',
    sex: '女',
    age: 24,
    illness: '肾病综合征',
    admittedDaysAgo: 2,
    complaint: '颜面及双下肢水肿2周，体重增加5公斤'
  },

  {
    department: '普外科',
    name: '白雪琴',
    sex: '女',
    age: 55,
    illness: '急性结石性胆囊炎',
    admittedDaysAgo: 2,
    allergy: '左氧氟沙星'
  },
  {
    department: '普外科',
    name: '夏天佑',
    sex: '男',
    age: 16,
    illness: '急性阑尾炎',
    admittedDaysAgo: 1
  },
  {
    department: '普外科',
    name: '田学礼',
    sex: '男',
    age: 69,
    illness: '结肠恶性肿瘤',
    comorbidities: ['2型糖尿病'],
    admittedDaysAgo: 4,
    complaint: '大便带血3月，腹胀1周'
  },
  { department: '普外科', name: '邱金生', sex: '男', age: 72, illness: '腹股沟疝', admittedDaysAgo: 0 },
  {
    department: '骨科',
    name: '万月娥',
    sex: '女',
    age: 84,
    illness: '股骨颈骨折',
    comorbidities: ['骨质疏松症', '高血压病'],
    admittedDaysAgo: 4,
    complaint: '浴室滑倒致左髋疼痛、不能站立4小时'
  },
  { department: '骨科', name: '段鹏飞', sex: '男', age: 33, illness: '胫骨平台骨折', admittedDaysAgo: 5 },
  {
    department: '泌尿外科',
    name: '汤守义',
    sex: '男',
    age: 74,
    illness: '前列腺恶性肿瘤',
    comorbidities: ['高血压病'],
    admittedDaysAgo: 11
  },
  {
    department: '肿瘤科',
    name: '尹春梅',
    sex: '女',
    age: 52,
    illness: '乳腺恶性肿瘤',
    admittedDaysAgo: 1,
    allergy: '紫杉醇'
  },
  {
    department: '重症医学科',
    name: '贺洪亮',
    sex: '男',
    age: 61,
    illness: '脓毒性休克',
    comorbidities: ['2型糖尿病'],
    admittedDaysAgo: 3,
    complaint: '输尿管结石梗阻后高热、寒战1天，血压78/46mmHg'
  },
  {
    department: '重症医学科',
    name: '孟瑞芝',
    sex: '女',
    age: 77,
    illness: '重症肺炎',
    comorbidities: ['高血压病'],
    admittedDaysAgo: 6
  },
  {
    department: '妇科',
    name: '雷颖',
    sex: '女',
    age: 29,
    illness: '异位妊娠',
    admittedDaysAgo: 1,
    complaint: '停经47天，突发右下腹剧痛、头晕2小时'
  },
  {
    department: '产科',
    name: '秦诗琪',
    sex: '女',
    age: 29,
    illness: '足月妊娠',
    admittedDaysAgo: 2,
    complaint: '停经39+5周，规律腹痛3小时'
  },
  {
    department: '产科',
    name: '秦诗琪之女',
    sex: '女',
    age: 0,
    illness: '新生儿黄疸',
    admittedDaysAgo: 1,
    isNewborn: true
  },
  {
    department: '产科',
    name: '史雅楠',
    sex: '女',
    age: 35,
    illness: '子痫前期',
    admittedDaysAgo: 2,
    careLevel: 1,
    condition: '病重'
  },
  {
    department: '儿科',
    name: '江子轩',
    sex: '男',
    age: 4,
    illness: '支气管肺炎',
    admittedDaysAgo: 2,
    allergy: '阿莫西林'
  },
  {
    department: '神经外科',
    name: '蒋守义',
    sex: '男',
    age: 71,
    illness: '脑出血',
    admittedDaysAgo: 37,
    careLevel: 1
  },
  {
    department: '康复医学科',
    name: '潘桂香',
    sex: '女',
    age: 74,
    illness: '脑梗死恢复期',
    admittedDaysAgo: 34
  },
  {
    department: '康复医学科',
    name: '邱大勇',
    sex: '男',
    age: 52,
    illness: '骨折术后康复',
    admittedDaysAgo: 32
  }
]
