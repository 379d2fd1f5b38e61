import { asText, type Loose } from '@/script/loose'
import { plusXing } from '@/script/mask'

/** An identity number with its first and last four characters. */
export const masked = (identity: Loose) =>
  asText(identity).length > 8 ? plusXing(asText(identity), 4, 4) : asText(identity)
