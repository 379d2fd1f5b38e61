import { readJson, readJsonList } from '@/script/json'
import { asText, type Loose } from '@/script/loose'
import type { CaseRichText, RelatedDiseaseEntry } from '@/script/rows/reference'

const marker = '<tallpine>'

/** What a section of a case shows: its markup, then its pictures. */
export function getPicStr(stored: CaseRichText): { markup: string; pictures: string[] } {
  const text = asText(stored)
  if (!text.includes('<img')) return { markup: text, pictures: [] }
  const [before] = text.split('<img')
  const json = text.includes(marker) ? text.slice(text.indexOf(marker) + marker.length) : ''
  const listed = readJson<{ imgUrlList?: { imgUrl?: string }[] }>(json)?.imgUrlList
  return {
    markup: before.slice(0, Math.max(0, before.lastIndexOf('<br><br>'))),
    pictures: Array.isArray(listed) ? listed.filter(Boolean).map(({ imgUrl }) => asText(imgUrl)) : []
  }
}

export const relatedDiseases = (ZhenDuanLB: Loose) => readJsonList<RelatedDiseaseEntry>(ZhenDuanLB)
