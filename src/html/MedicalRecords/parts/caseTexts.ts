import { readJson, readJsonList } from '@/script/json'
import { asText, type ServiceValue } from '@/script/serviceValue'
import type { CaseRichText, RelatedDiseaseEntry } from '@/script/rows/reference'

const pictureListMarker = '<tallpine>'

/** What a section of a case shows: its markup, then its pictures. */
export function splitRichText(richText: CaseRichText): { markup: string; pictures: string[] } {
  const text = asText(richText)
  if (!text.includes('<img')) return { markup: text, pictures: [] }
  const [textBeforePictures] = text.split('<img')
  const json = text.includes(pictureListMarker)
    ? text.slice(text.indexOf(pictureListMarker) + pictureListMarker.length)
    : ''
  const listedPictures = readJson<{ imgUrlList?: { imgUrl?: string }[] }>(json)?.imgUrlList
  return {
    markup: textBeforePictures.slice(0, Math.max(0, textBeforePictures.lastIndexOf('<br><br>'))),
    pictures: Array.isArray(listedPictures)
      ? listedPictures.filter(Boolean).map(({ imgUrl }) => asText(imgUrl))
      : []
  }
}

export const readRelatedDiseases = (ZhenDuanLB: ServiceValue) => readJsonList<RelatedDiseaseEntry>(ZhenDuanLB)
