/** An infection that a patient catches on the ward, and the restricted drug that is asked for. */
export interface Treatment {
  drug: string
  size: string
  dose: string
  frequency: string
  days: number
  infection: string
  site: string
  germ: string
  reason: string
  /** The drug is of the highest class, which a pharmacist and an expert must approve. */
  isSpecial: boolean
}

export const treatments: Treatment[] = [
  {
    drug: '注射用美罗培南',
    size: '0.5g/瓶',
    dose: '1g',
    frequency: 'q8h',
    days: 7,
    infection: '医院获得性肺炎',
    site: '下呼吸道',
    germ: '肺炎克雷伯菌（ESBL+）',
    reason: '头孢曲松治疗72小时仍发热，痰培养示产ESBL肺炎克雷伯菌，对美罗培南敏感',
    isSpecial: true
  },
  {
    drug: '注射用哌拉西林钠他唑巴坦钠',
    size: '4.5g/瓶',
    dose: '4.5g',
    frequency: 'q8h',
    days: 7,
    infection: '导尿管相关尿路感染',
    site: '泌尿道',
    germ: '大肠埃希菌',
    reason: '留置导尿期间寒战、高热，尿培养示大肠埃希菌，对喹诺酮类耐药',
    isSpecial: false
  },
  {
    drug: '注射用盐酸万古霉素',
    size: '0.5g/瓶',
    dose: '1g',
    frequency: 'q12h',
    days: 14,
    infection: '导管相关血流感染',
    site: '血流',
    germ: '耐甲氧西林金黄色葡萄球菌',
    reason: '两套血培养均为MRSA，已拔除中心静脉导管，拟按血药浓度调整剂量',
    isSpecial: true
  },
  {
    drug: '注射用头孢哌酮钠舒巴坦钠',
    size: '1.5g/瓶',
    dose: '3g',
    frequency: 'q12h',
    days: 7,
    infection: '吸入性肺炎',
    site: '下呼吸道',
    germ: '培养未回报',
    reason: '误吸后发热、咳脓痰，胸部CT示右下肺斑片影，经验性治疗',
    isSpecial: false
  }
]

export const refusalReasons = [
  '用药前未送检病原学标本',
  '用药指征不明确',
  '药敏结果提示可选用非限制级药物',
  '剂量或疗程不合理'
]
