import { clinicSettings } from '@/kit/clinic/clinicSettings'
import { passes } from '@/kit/form/passes'
import { isSameItem, withSelfPay } from '@/kit/orders/items'
import { openEditor } from '@/kit/visit/openVisit'
import { asNumber, is, type Loose } from '@/script/loose'
import type { TreatmentItem } from '@/script/rows/ordering'
import { prompt } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { plain } from '../../parts/prescription'

export type Department = Pick<TreatmentItem, 'KeShiID' | 'KeShiMC'>

const isPositive = (quantity: Loose) => (asNumber(quantity) ?? 0) > 0

/**
 * Once, in the doctor's own department, and self-paid where the catalogue says so, unless the doctor has chosen
 * otherwise.
 */
export function withDefaults(item: TreatmentItem): TreatmentItem {
  const { KeShiID, KeShiMC } = is(item.KeShiID, '') ? clinicSettings() : item
  const ShuLiang = isPositive(item.ShuLiang) ? plain(item.ShuLiang) : '1'
  const ordered = { ...item, KeShiID, KeShiMC, ShuLiang }
  return !item.style && is(item.ZiFuBL, 0) ? withSelfPay(ordered, true) : ordered
}

/** Whether it has not been chosen yet; if it has, the doctor is told. */
export const isNew = (item: TreatmentItem, chosen: TreatmentItem[]) =>
  passes([[chosen.some(one => isSameItem(one, item)), '已经录入该项目，不能重复录入']])

export const isQuantity = (quantity: Loose) => passes([[!isPositive(quantity), '数量不能为空或0']])

/** undefined when cancelled. */
export async function askQuantity(): Promise<string | undefined> {
  const { button, text } = await prompt({ title: '录入数量', type: 'number', buttons: ['确定', '取消'] })
  return button === 0 ? plain(text.trim()) : undefined
}

/** Opens the departments; the one chosen goes to whoever has asked last on this page. */
export function useDepartmentChoice() {
  let take: ((department: Department) => void) | undefined
  usePage().on<{ name: string; mess: Department }>('E_zhiliao_zxksupdate', ({ name, mess }) => {
    if (name === 'updateZXKS') take?.({ KeShiID: mess.KeShiID, KeShiMC: mess.KeShiMC })
  })
  return (taker: typeof take) => {
    take = taker
    openEditor('ydzj_E_ZhiXingKSContainer')
  }
}
