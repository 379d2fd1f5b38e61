/** Title, complaint, present illness and signs; a template may leave any of them out. */
type Template = [title: string, ZS: string, XBS: string, TZ: string]

// prettier-ignore
export const ownTemplates: Template[] = [
  ['上呼吸道感染', '咽痛、鼻塞伴发热3天', '3天前受凉后出现咽痛、鼻塞，伴发热，少量白痰，无胸闷气促。', '咽部充血，扁桃体无肿大，双肺呼吸音清，未闻及啰音。'],
  ['高血压复诊', '高血压复诊配药', '规律服用降压药，家庭血压控制平稳，无头晕、头痛、胸闷。', '心律齐，未闻及杂音，双下肢无水肿。'],
  ['糖尿病复诊', '2型糖尿病复诊配药', '规律服药，空腹血糖控制尚可，无低血糖发作，无肢端麻木。', '']
]

// prettier-ignore
export const departmentTemplates: Template[] = [
  ['慢性胃炎', '上腹隐痛伴腹胀2周', '2周来上腹隐痛，餐后腹胀，偶有反酸，无黑便、消瘦。', '腹软，剑突下轻压痛，无反跳痛。'],
  ['湿疹', '皮疹伴瘙痒5天', '5天前出现红斑、丘疹，瘙痒明显，无发热。', '局部散在红斑、丘疹，可见抓痕，无渗出。'],
  ['腰痛', '腰部酸痛1个月', '久坐后腰部酸痛，休息后缓解，无下肢放射痛及麻木。', '腰椎旁肌压痛，直腿抬高试验阴性。'],
  ['查体未见异常', '', '', '神志清，双肺呼吸音清，心律齐，腹软无压痛。']
]
