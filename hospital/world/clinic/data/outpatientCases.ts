import type { SelfReport } from '../../../../src/script/rows/clinic'
import type { Sex } from '../../people'

/** Name, pack size, quantity and its unit, route, frequency, single dose and its unit. */
type LongTermDrug = [string, string, number, string, string, string, number, string]

export interface OutpatientCase {
  diagnosis: string
  sex?: Sex
  ageRange: [from: number, to: number]
  /** In the patient's own words and measurements. */
  selfReport: SelfReport
  /** Names of files in `files/clinic`. */
  pictureNames?: string[]
  /** Long-term drugs, for which the patient comes back. */
  longTermDrugs?: LongTermDrug[]
  /** The conversation, patient and doctor in turn. */
  conversation: string[]
}

// prettier-ignore
export const outpatientCases: OutpatientCase[] = [
  {
    diagnosis: '急性上呼吸道感染',
    ageRange: [22, 45],
    selfReport: { BingQingMS: '咽痛、鼻塞3天，昨晚开始发热，最高38.2℃，有少量白痰，没有胸闷气促。', TiWen: 37.8, XinLv: 92, HuXi: 18, ZhiMaiYang: 98 },
    conversation: ['医生您好，嗓子疼得厉害，需要吃消炎药吗？[难过]', '您好，多数是病毒感染，先不用抗生素。有没有黄痰或呼吸困难？', '没有，就是浑身酸痛。', '多饮水，注意休息。发热超过3天或出现气促，请来医院查血常规。', '好的，谢谢医生[抱拳]']
  },
  {
    diagnosis: '高血压',
    ageRange: [55, 78],
    selfReport: { BingQingMS: '高血压8年，一直按时服药，家里测血压130/80左右，药快吃完了，申请续方。', ShouSuoYa: 134, ShuZhangYa: 82, XinLv: 72, JiWangShi: '高血压8年', JiaZuShi: '父亲有高血压' },
    longTermDrugs: [['苯磺酸氨氯地平片', '5mg*28片/盒', 1, '盒', '口服', '每日一次', 5, 'mg'], ['缬沙坦胶囊', '80mg*28粒/盒', 1, '盒', '口服', '每日一次', 80, 'mg']],
    conversation: ['医生，降压药还剩三天的量。', '最近有没有头晕或脚踝浮肿？', '都没有，血压挺稳的[微笑]', '好的，按原方案续一个月，请继续每天测血压。']
  },
  {
    diagnosis: '湿疹',
    ageRange: [25, 50],
    selfReport: { BingQingMS: '右前臂起红疹5天，很痒，夜里更明显，最近换过洗衣液。', JiWangShi: '过敏性鼻炎', GuoMinShi: '青霉素过敏' },
    pictureNames: ['rash.svg'],
    conversation: ['医生，疹子比昨天多了一些。', '有没有水疱、渗液，或者嘴唇、眼睑肿胀？', '没有，就是痒[流泪]', '先停用新的洗衣液，不要抓挠和用热水烫洗。']
  },
  {
    diagnosis: '2型糖尿病',
    ageRange: [50, 72],
    selfReport: { BingQingMS: '糖尿病5年，空腹血糖6.5到7.2，没有低血糖，需要续配二甲双胍。', ShouSuoYa: 126, ShuZhangYa: 78, JiWangShi: '2型糖尿病5年', JiaZuShi: '母亲有糖尿病' },
    pictureNames: ['glucose.svg'],
    longTermDrugs: [['盐酸二甲双胍片', '0.5g*20片/盒', 3, '盒', '口服', '每日二次', 0.5, 'g']],
    conversation: ['这周的血糖记录发给您了。', '控制得不错[强] 上次糖化血红蛋白是什么时候查的？', '三个多月前，6.8。', '这个月请来复查糖化血红蛋白和肾功能。']
  },
  {
    diagnosis: '慢性胃炎',
    ageRange: [30, 60],
    selfReport: { BingQingMS: '上腹隐痛、饭后腹胀2周，偶尔反酸，大便颜色正常。', JiWangShi: '2年前胃镜提示慢性浅表性胃炎', GeRenXG: '三餐不规律，常喝咖啡' },
    conversation: ['请问需要再做胃镜吗？', '有没有黑便、呕吐或体重下降？', '没有。', '建议先做幽门螺杆菌呼气试验，规律三餐，少喝咖啡。']
  },
  {
    diagnosis: '高脂血症',
    ageRange: [48, 70],
    selfReport: { BingQingMS: '服他汀半年，上个月复查低密度脂蛋白2.4，肝功能正常，申请续方。', ShouSuoYa: 128, ShuZhangYa: 80, JiWangShi: '高脂血症，颈动脉斑块' },
    longTermDrugs: [['阿托伐他汀钙片', '20mg*7片/盒', 4, '盒', '口服', '每晚一次', 20, 'mg']],
    conversation: ['血脂正常了，药可以停吗？', '有颈动脉斑块，需要长期服用。有没有肌肉酸痛？', '没有[OK]', '那就继续原剂量，半年后复查。']
  },
  {
    diagnosis: '腰肌劳损',
    ageRange: [28, 55],
    selfReport: { BingQingMS: '久坐后腰部酸痛1个月，休息后减轻，没有腿麻。', GeRenXG: '每天伏案约10小时' },
    conversation: ['需要拍片子吗？', '疼痛会放射到腿上吗？大小便正常吗？', '不会，都正常。', '暂时不用拍片。每小时起身活动，热敷，两周不缓解再来门诊。']
  },
  {
    diagnosis: '甲状腺功能减退症',
    sex: '女',
    ageRange: [32, 58],
    selfReport: { BingQingMS: '甲减3年，上周复查甲状腺功能正常，申请续方。', XinLv: 68, JiWangShi: '桥本甲状腺炎' },
    longTermDrugs: [['左甲状腺素钠片', '50μg*100片/盒', 1, '盒', '口服', '每日一次', 50, 'μg']],
    conversation: ['医生，剂量需要调整吗？', '指标正常，不用调整。还是早餐前半小时空腹服用吗？', '是的。', '很好，半年后复查。']
  }
]
