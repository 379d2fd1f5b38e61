import type { Random } from '../random'

export type Sex = '男' | '女'

const surnames = [
  ...'王李张刘陈杨黄赵吴周徐孙马朱胡郭何林高罗郑梁谢宋唐许韩冯邓曹彭萧田董潘袁蔡蒋余于杜叶程魏苏吕丁沈任姚卢傅钟姜崔谭廖范汪陆金石戴贾韦夏邱方侯邹熊孟秦白江阎薛尹段雷黎史龙陶贺顾毛郝龚邵万钱严武莫孔向汤',
  '欧阳',
  '司徒',
  '上官'
]
/** Given names by sex, for those born before and after 1980. */
const givenNames = {
  男: [
    '建国 国强 志明 德福 永康 广田 金生 长林 庆丰 水根 保平 文斌 福来 学礼 兴旺 宝山 树林 洪亮 大勇 卫东 贵生 守义',
    '子轩 浩然 俊杰 宇航 天佑 明轩 嘉豪 泽宇 晓峰 一鸣 志远 鹏飞 思源 博文 凯 磊 睿 毅 昊 峻 远航 承志'
  ],
  女: [
    '秀英 桂兰 玉珍 淑芬 凤英 素琴 月娥 翠花 美华 惠芳 春梅 爱莲 金凤 桂香 玉兰 彩霞 巧云 雪琴 瑞芝 水仙 招娣 腊梅',
    '欣怡 梓涵 雨桐 诗琪 思雨 佳怡 若曦 晓彤 可欣 梦洁 静 婷 悦 琳 颖 薇 雅楠 清妍 语嫣 心怡 芷若 书瑶'
  ]
}

export function inventName(random: Random, sex: Sex, birth: Date) {
  const joinedNames = givenNames[sex][birth.getFullYear() < 1980 ? 0 : 1]
  return random.pick(surnames) + random.pick(joinedNames.split(' '))
}

/** A day of birth for somebody who is `age` years old on `day`. */
export function inventBirthDate(random: Random, age: number, day: Date) {
  return new Date(day.getFullYear() - age, day.getMonth(), day.getDate() - random.integer(1, 364))
}

/** As hospitals write it: in days, then months, then years and months, then years. */
export function ageText(birth: Date, date: Date) {
  const unfinishedMonths = date.getDate() < birth.getDate() ? 1 : 0
  const months =
    (date.getFullYear() - birth.getFullYear()) * 12 + date.getMonth() - birth.getMonth() - unfinishedMonths
  if (months < 1) return `${Math.floor((date.getTime() - birth.getTime()) / 86_400_000)}天`
  const years = Math.floor(months / 12)
  if (!years) return `${months}月`
  return years < 6 && months % 12 ? `${years}岁${months % 12}月` : `${years}岁`
}

export const birthDateIn = (identityNumber: string) =>
  new Date(identityNumber.replace(/^.{6}(\d{4})(\d\d)(\d\d).*/, '$1-$2-$3T00:00'))

/** An identity number with a right check digit, of a region that does not exist. */
export function inventIdentityNumber(random: Random, sex: Sex, birth: Date) {
  const dateParts = [birth.getFullYear(), birth.getMonth() + 1, birth.getDate()]
  const dateDigits = dateParts.map(part => String(part).padStart(2, '0')).join('')
  const serialNumber = random.integer(0, 499) * 2 + (sex === '男' ? 1 : 0)
  const digits = `990101${dateDigits}${String(serialNumber).padStart(3, '0')}`
  const checksum = [...digits].reduce(
    (sum, digit, index) => sum + Number(digit) * (2 ** (17 - index) % 11),
    0
  )
  return digits + '10X98765432'[checksum % 11]
}
