import type { IllnessName } from '../../illness'

/** Why the team is consulted about an illness, and its advice. */
export const mdtCases: Partial<Record<IllnessName, [purpose: string, advice: string]>> = {
  肺恶性肿瘤: [
    '评估手术指征及围手术期治疗方案',
    '未见远处转移，建议手术切除，术后依病理及基因检测决定辅助治疗。'
  ],
  结肠恶性肿瘤: ['明确分期，讨论是否先行新辅助治疗', '可直接行根治术，术后依病理分期行辅助化疗。'],
  食管恶性肿瘤: ['讨论手术时机及营养支持方案', '加强肠内营养，完善心肺功能评估后限期手术。'],
  晚期肺腺癌: ['一线治疗后进展，讨论后续方案', '建议再次活检及基因检测，同时规范镇痛。'],
  慢性心力衰竭急性加重: [
    '心肾功能同时恶化，协助调整治疗',
    '控制出入量，调整利尿剂，每日监测肾功能及电解质。'
  ],
  重症肺炎: ['感染控制不佳，协助调整抗感染方案', '送肺泡灌洗液病原学检测，依药敏结果调整用药。']
}

/** A signature as a PNG in Base64. */
export const signatureImage =
  'iVBORw0KGgoAAAANSUhEUgAAAGQAAAAoAQAAAAAgA2LuAAAAsUlEQVR42r3RMQ7DIAwFUFcZUCfPnXyOTmw9T09QWqlSxhwhV0mmXoNOXTMyWPmBgJSwdAzbA+FvA2G/6Aj9Kn0qtZXMH/FWhzDzVmdViy98kaDD0w52lQoExG/OsvFUms5kObWwYz96V6R26n28SQgID+Ig4ZY0YbqTUVFO92IUOTPLbJJGDE3MZ6x65ZG61B/hjJSbtwiXGI7yAoSrpg7zVDEvuN20we9n11Mlc+T/LT/KzrwSeNfhAAAAAElFTkSuQmCC'
