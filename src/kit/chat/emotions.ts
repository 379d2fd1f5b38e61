export interface Emotion {
  /** File name of the picture, without ".svg". */
  name: string
  /** The code that stands for the emotion in a text: "[微笑]". */
  code: string
}

const emotionWords = `
  微笑 撇嘴 色 发呆 得意 流泪 害羞 闭嘴 睡 大哭 尴尬 发怒 调皮 呲牙 惊讶
  难过 酷 冷汗 抓狂 吐 偷笑 愉快 白眼 傲慢 饥饿 困 惊恐 流汗 憨笑 悠闲
  奋斗 生气 疑问 嘘 晕 疯了 衰 口罩 发烧 再见 擦汗 喷嚏 鼓掌 受伤 坏笑
  破涕为笑 恶心 哈欠 无语 委屈 快哭了 眨眼 亲亲 吓 可怜 苹果 西瓜 啤酒 篮球 乒乓
  咖啡 饭 猪头 玫瑰 凋谢 鲜花 爱心 心碎 蛋糕 闪电 庆祝 红包 足球 瓢虫 便便
  月亮 太阳 礼物 拥抱 强 弱 握手 胜利 抱拳 加油 拳头 举手 爱你 NO OK
  收到 注意 医院 救护车 听诊器 药 打针 体温计 创可贴 化验 显微镜 病历 电话 闹钟 禾苗
`

const emotions: Emotion[] = emotionWords
  .trim()
  .split(/\s+/)
  .map((word, index) => ({ name: `Expression_${index + 1}`, code: `[${word}]` }))
const emotionByCode = new Map(emotions.map(emotion => [emotion.code, emotion]))

/** All emotions, in the order in which a panel offers them. */
export const getEmotionData = (): readonly Emotion[] => emotions

export const emotionPicturePath = ({ name }: Emotion) =>
  `${import.meta.env.BASE_URL}image/emotion/${name}.svg`

/** Splits a text into pieces: emotions where their codes stand, and the text between them. */
export const transText = (text: string): (string | Emotion)[] =>
  text
    .split(/(\[[^[\]]*\])/)
    .filter(Boolean)
    .map(piece => emotionByCode.get(piece) ?? piece)
