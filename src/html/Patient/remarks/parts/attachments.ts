import { asText, is, type Loose } from '@/script/loose'
import type { RemarkAttachment } from '@/script/rows/notes'

export const PHOTO = 1
export const VOICE = 2

export const ofKind = (attachments: RemarkAttachment[] | null | undefined, kind: number) =>
  (attachments ?? []).filter(one => is(one?.LeiXing, kind))

/** The width in percent of the bar of a clip that lasts "m:ss". */
export function barWidth(ShiChang: Loose): number {
  const [minutes = 0, seconds = 0] = asText(ShiChang).split(':').map(Number)
  return 40 + (60 * Math.min(minutes * 60 + seconds || 0, 180)) / 180
}
