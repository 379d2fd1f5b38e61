/** An infection that a patient catches on the ward, and the restricted drug that is asked for. */
export interface AntibioticTreatment {
  drug: string
  packSize: string
  dose: string
  frequency: string
  treatmentDays: number
  infection: string
  infectionSite: string
  germ: string
  reason: string
  /** The drug is of the highest class, which a pharmacist and an expert must approve. */
  isHighestClass: boolean
}

export const treatments: AntibioticTreatment[] = [
  {
    drug: '注射用美罗培南',
    packSize: '0.5g/瓶',
    dose: '1g',
    frequency: 'q8h',
    treatmentDays: 7,
    infection: '医院获得性肺炎',
    infectionSite: '下呼吸道',
    germ: '肺炎克雷伯菌（ESBL+）',
    reason: '头孢曲松治疗72小时仍发热，痰培养示产ESBL肺炎克雷伯菌，对美罗培南敏感',
    isHighestClass: true
  },
  {
    drug: '注射用哌拉西林钠他唑巴坦钠',
    packSize: '4.5g/瓶',
    dose: '4.5g',
    frequency: 'q8h',
    treatmentDays: 7,
    infection: '导尿管相关尿路感染',
    infectionSite: '泌尿道',
    germ: '大肠埃希菌',
    reason: '留置导尿期间寒战、高热，尿培养示大肠埃希菌，对喹诺酮类耐药',
    isHighestClass: false
  },
  {
    drug: '注射用盐酸万古霉素',
    packSize: '0.5g/瓶',
    dose: '1g',
    frequency: 'q12h',
    treatmentDays: 14,
    infection: '导管相关血流感染',
    infectionSite: '血流',
    germ: '耐甲氧西林金黄色葡萄球菌',
    reason: '两套血培养均为MRSA，已拔除中心静脉导管，拟按血药浓度调整剂量',
    isHighestClass: true
  },
  {
    drug: '注射用头孢哌酮钠舒巴坦钠',
    packSize: '1.5g/瓶',
    dose: '3g',
    frequency: 'q12h',
    treatmentDays: 7,
    infection: '吸入性肺炎',
    infectionSite: '下呼吸道',
    germ: '培养未回报',
    reason: '误吸后发热、咳脓痰，胸部CT示右下肺斑片影，经验性治疗',
    isHighestClass: false
  }
]

export const refusalReasons = [
  '用药前未送检病原学标本',
  '用药指征不明确',
  '药敏结果提示可选用非限制级药物',
  '剂量或疗程不合理'
]
