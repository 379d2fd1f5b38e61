import { equals, type ServiceValue } from '@/script/serviceValue'

/** Whether a prescription or ordered item has been paid for. It can only be read then. */
export const isCharged = ({ ShouFeiSB }: { ShouFeiSB?: ServiceValue }) => equals(ShouFeiSB, 1)

export const chargedText = '已收费,不允许修改'
export const partlyChargedText = '含已收费项目,不允许修改'
