import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { RemarkAttachment } from '@/script/rows/notes'

export const PHOTO = 1
export const VOICE = 2

export const attachmentsOfKind = (attachments: RemarkAttachment[] | null | undefined, kind: number) =>
  (attachments ?? []).filter(item => equals(item?.LeiXing, kind))

/** The width in percent of the bar of a clip that lasts "m:ss". */
export function barWidthPercent(ShiChang: ServiceValue): number {
  const [minutes = 0, seconds = 0] = asText(ShiChang).split(':').map(Number)
  return 40 + (60 * Math.min(minutes * 60 + seconds || 0, 180)) / 180
}
