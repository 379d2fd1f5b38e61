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
 * Fills in what the doctor hasn't chosen: a quantity of 1, the doctor's own department, and self-paid where the
 * catalogue says so.
 */
export function withDefaults(item: TreatmentItem): TreatmentItem {
  const { KeShiID, KeShiMC } = is(item.KeShiID, '') ? clinicSettings() : item
  const ShuLiang = isPositive(item.ShuLiang) ? plain(item.ShuLiang) : '1'
  const ordered = { ...item, KeShiID, KeShiMC, ShuLiang }
  return !item.style && is(item.ZiFuBL, 0) ? withSelfPay(ordered, true) : ordered
}

/** Whether the item has not been chosen yet. If it has, the doctor is told. */
export const isNew = (item: TreatmentItem, chosen: TreatmentItem[]) =>
  passes([[chosen.some(one => isSameItem(one, item)), '已经录入该项目，不能重复录入']])

export const isQuantity = (quantity: Loose) => passes([[!isPositive(quantity), '数量不能为空或0']])

/** undefined when cancelled. */
export async function askQuantity(): Promise<string | undefined> {
  const { button, text } = await prompt({ title: '录入数量', type: 'number', buttons: ['确定', '取消'] })
  return button === 0 ? plain(text.trim()) : undefined
}

/** Returns a function that opens the list of departments and passes the chosen one to its callback. */
export function useDepartmentChoice() {
  let onChosen: ((department: Department) => void) | undefined
  usePage().on('E_zhiliao_zxksupdate', ({ name, mess }) => {
    if (name === 'updateZXKS') onChosen?.({ KeShiID: mess.KeShiID, KeShiMC: mess.KeShiMC })
  })
  return (callback: typeof onChosen) => {
    onChosen = callback
    openEditor('ydzj_E_ZhiXingKSContainer')
  }
}
