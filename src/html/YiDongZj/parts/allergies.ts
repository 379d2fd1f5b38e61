import { asText, is, type Loose } from '@/script/loose'

const wordsOf = (text: Loose) =>
  asText(text)
    .split(/[、，,；;]/)
    .map(word => word.trim())

/** The allergies in a text that the other lacks. "否认青霉素过敏" doesn't name 青霉素, "青霉素（皮疹）" does. */
export function missingAllergies(text: Loose, known: Loose): string[] {
  const named = wordsOf(known)
  return wordsOf(text).filter(word => !is(word, '', '无') && !named.some(one => one.startsWith(word)))
}
