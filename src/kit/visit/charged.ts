import { is, type Loose } from '@/script/loose'

/** A prescription or an ordered item that has been paid for can only be read. */
export const isCharged = ({ ShouFeiSB }: { ShouFeiSB?: Loose }) => is(ShouFeiSB, 1)

export const chargedText = '已收费,不允许修改'
export const holdsChargedText = '含已收费项目,不允许修改'
