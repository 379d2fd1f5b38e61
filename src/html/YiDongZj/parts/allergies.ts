import { asText, type ServiceValue } from '@/script/serviceValue'

const splitAllergies = (text: ServiceValue) =>
  asText(text)
    .split(/[、，,；;]/)
    .map(word => word.trim())

const topicPattern = '(患者|既往)*((药物|食物)*过敏史[:：]?)?'
const denialPattern =
  '(暂?无|没有|否认|暂?未(发现|诉))(有|已知|明确|明显|特殊|其他|药物|食物|过敏|史|反应|[、及和与])*'
const unknownPattern = '不详|不明|不清楚?|未知'
const noAllergyPattern = new RegExp(`^(${topicPattern}(${denialPattern}|${unknownPattern}))?。?$`)

/** "无", "不详", "患者否认药物及食物过敏史。", "药物过敏史：无", but not "不明药物过敏". */
const namesNoAllergy = (text: ServiceValue) => noAllergyPattern.test(asText(text).trim())

/** Shortens "对青霉素过敏" and "青霉素类药物" to "青霉素". */
const allergenOf = (word: string) => word.replace(/^对?(.+?)(类(药物?|抗生素)?)?(过敏(史|反应)?)?$/, '$1')

/** "青霉素类" and "青霉素（皮疹）" name the allergen 青霉素, "否认青霉素过敏" doesn't. "头孢克肟" is only one kind of 头孢. */
const isNamed = (allergen: string, text: string) =>
  text.startsWith(allergen) && /^(类|过敏|\P{L}|$)/u.test(text.slice(allergen.length))

/** The allergies in `text` that `knownText` lacks. */
export function findMissingAllergies(text: ServiceValue, knownText: ServiceValue): string[] {
  if (namesNoAllergy(text)) return []
  const knownAllergens = splitAllergies(knownText).map(allergenOf)
  return splitAllergies(text).filter(
    word => !namesNoAllergy(word) && !knownAllergens.some(one => isNamed(allergenOf(word), one))
  )
}

/** The allergies that either text names, or '' without any. */
export const joinAllergies = (text: ServiceValue, otherText: ServiceValue): string =>
  [...(namesNoAllergy(text) ? [] : [text]), ...findMissingAllergies(otherText, text)].join('、')
