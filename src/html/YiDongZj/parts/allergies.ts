import { asText, is, type Loose } from '@/script/loose'

const wordsOf = (text: Loose) =>
  asText(text)
    .split(/[、，,；;]/)
    .map(word => word.trim())

/** "无", "否认药物及食物过敏史。" */
export const hasNoAllergy = (text: Loose) =>
  /^((无|没有|否认)((药物|食物)([、及和](药物|食物))?)?(过敏史?)?。?)?$/.test(asText(text).trim())

/** "青霉素过敏" and "青霉素" are the same. */
const bare = (word: string) => word.replace(/(.)过敏史?$/, '$1')

/** The allergies in a text that the other lacks. "否认青霉素过敏" doesn't name 青霉素, "青霉素（皮疹）" does. */
export function missingAllergies(text: Loose, known: Loose): string[] {
  if (hasNoAllergy(text)) return []
  const named = wordsOf(known)
  return wordsOf(text).filter(word => !is(word, '', '无') && !named.some(one => one.startsWith(bare(word))))
}
