import { asText } from '@/script/loose'
import type { CaseRichText, RelatedDiseaseEntry } from '@/script/rows/reference'

const marker = '<tallpine>'

/** The entries of a list within a JSON text; none if it can't be read. */
function entriesOf(json: string, listOf = (parsed: any) => parsed): any[] {
  try {
    return listOf(JSON.parse(json)).filter(Boolean)
  } catch {
    return []
  }
}

/** What a section of a case shows: its markup, then its pictures. */
export function getPicStr(stored: CaseRichText): { markup: string; pictures: string[] } {
  const text = asText(stored)
  if (!text.includes('<img')) return { markup: text, pictures: [] }
  const [before] = text.split('<img')
  const json = text.includes(marker) ? text.slice(text.indexOf(marker) + marker.length) : ''
  return {
    markup: before.slice(0, Math.max(0, before.lastIndexOf('<br><br>'))),
    pictures: entriesOf(json, parsed => parsed.imgUrlList).map(entry => asText(entry.imgUrl))
  }
}

export const relatedDiseases = (ZhenDuanLB: string | null | undefined): RelatedDiseaseEntry[] =>
  entriesOf(asText(ZhenDuanLB))
