import { clinicSettings } from '@/kit/clinic/clinicSettings'
import { passesRules } from '@/kit/form/passesRules'
import { isSameItem, withSelfPay } from '@/kit/orders/items'
import { openVisitSubpage } from '@/kit/visit/openVisit'
import { asNumber, equals, type ServiceValue } from '@/script/serviceValue'
import type { TreatmentItem } from '@/script/rows/ordering'
import { prompt } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { toPlainNumber } from '../../parts/prescription'

export type PerformingDepartment = Pick<TreatmentItem, 'KeShiID' | 'KeShiMC'>

const isPositive = (quantity: ServiceValue) => (asNumber(quantity) ?? 0) > 0

/**
 * Fills in what the doctor hasn't chosen: a quantity of 1, the doctor's own department, and self-paid where the
 * catalogue says so.
 */
export function withDefaults(item: TreatmentItem): TreatmentItem {
  const { KeShiID, KeShiMC } = equals(item.KeShiID, '', 0) ? clinicSettings() : item
  const ShuLiang = isPositive(item.ShuLiang) ? toPlainNumber(item.ShuLiang) : '1'
  const itemWithDefaults = { ...item, KeShiID, KeShiMC, ShuLiang }
  return !item.style && equals(item.ZiFuBL, 0) ? withSelfPay(itemWithDefaults, true) : itemWithDefaults
}

/** Whether the item has not been chosen yet. If it has, the doctor is told. */
export const checkNewItem = (item: TreatmentItem, chosenItems: TreatmentItem[]) =>
  passesRules([
    [chosenItems.some(chosenItem => isSameItem(chosenItem, item)), '已经录入该项目，不能重复录入']
  ])

export const checkQuantity = (quantity: ServiceValue) =>
  passesRules([[!isPositive(quantity), '数量不能为空或0']])

/** undefined when cancelled. */
export async function askQuantity(): Promise<string | undefined> {
  const { buttonIndex, text } = await prompt({ title: '录入数量', type: 'number', buttons: ['确定', '取消'] })
  return buttonIndex === 0 ? toPlainNumber(text.trim()) : undefined
}

/** Returns a function that opens the list of departments and passes the chosen one to its callback. */
export function useDepartmentPicker() {
  let onChosen: ((department: PerformingDepartment) => void) | undefined
  usePage().on('E_zhiliao_zxksupdate', ({ name, mess: department }) => {
    if (name === 'updateZXKS') onChosen?.({ KeShiID: department.KeShiID, KeShiMC: department.KeShiMC })
  })
  return (callback: typeof onChosen) => {
    onChosen = callback
    openVisitSubpage('ydzj_E_ZhiXingKSContainer')
  }
}
