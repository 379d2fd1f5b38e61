import type { IllnessName } from '../../illness'

type Therapy = [name: string, result: string]
type Assessment = [name: string, result: string, guidance: string]

export const usualTherapy: Therapy = [
  '健康教育与呼吸训练',
  '指导腹式呼吸及有效咳嗽15分钟。\r\n患者能正确演示，无不适。'
]

const heartTherapy: Therapy = [
  'Ⅰ期心脏康复',
  '心电监护下床旁坐起、踝泵及慢步训练20分钟。\r\n心率上升不超过20次/分，无胸闷气促。'
]
const lungTherapy: Therapy = ['机械辅助排痰', '两侧背部振动排痰10分钟。\r\n咳出黄白黏痰，听诊痰鸣音减少。']
const strokeTherapy: Therapy = [
  '偏瘫肢体综合训练',
  '患侧肢体主被动活动、坐位平衡训练40分钟。\r\n配合良好，肌力较前改善。'
]
const jointTherapy: Therapy = [
  '关节活动度训练',
  '持续被动活动30分钟，股四头肌等长收缩3组。\r\n训练后冰敷，疼痛可耐受。'
]

export const therapyOfIllness: Partial<Record<IllnessName, Therapy>> = {
  急性ST段抬高型心肌梗死: heartTherapy,
  不稳定型心绞痛: heartTherapy,
  慢性心力衰竭急性加重: heartTherapy,
  慢性阻塞性肺疾病急性加重: lungTherapy,
  社区获得性肺炎: lungTherapy,
  重症肺炎: lungTherapy,
  急性脑梗死: strokeTherapy,
  脑梗死恢复期: strokeTherapy,
  膝关节骨性关节炎: jointTherapy,
  骨折术后康复: jointTherapy,
  周围性面神经麻痹: ['针刺治疗', '取地仓、颊车、阳白、合谷，留针30分钟。\r\n得气良好，无晕针。'],
  新生儿黄疸: ['蓝光治疗', '遮盖双眼及会阴，照射8小时。\r\n吃奶好，无皮疹。']
}

/** How well patients look after themselves, by the level of care. */
export const dailyLivingAssessments: Assessment[] = [
  ['Barthel指数评定量表', '10分，重度依赖。', '全部生活护理由护士完成，每2小时翻身。'],
  ['Barthel指数评定量表', '45分，中度依赖。', '协助进食、如厕及转移。\r\n留陪护，防跌倒。'],
  ['Barthel指数评定量表', '80分，轻度依赖。', '鼓励自理，洗澡及上下楼梯时予以协助。'],
  ['Barthel指数评定量表', '100分，无需依赖。', '保持日常活动。']
]

export const assessmentOfIllness: Partial<Record<IllnessName, Assessment>> = {
  急性ST段抬高型心肌梗死: [
    '焦虑自评量表（SAS）',
    '标准分56分，轻度焦虑。',
    '解释病情，指导放松训练，一周后复评。'
  ],
  慢性阻塞性肺疾病急性加重: ['慢阻肺评估测试（CAT）', '26分，严重影响。', '规范吸入治疗，坚持呼吸康复。'],
  急性脑梗死: ['卒中量表（NIHSS）', '6分，中度卒中。', '每日复评，尽早床边康复。'],
  帕金森病: ['简易精神状态检查（MMSE）', '26分，认知功能大致正常。', '半年后复评。'],
  晚期肺腺癌: ['疼痛数字评分（NRS）', '6分，中度疼痛。', '按时给予止痛药，24小时后复评。']
}
