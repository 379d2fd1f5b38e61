import { pickDate } from '@/kit/pickers/askTime'
import { actionSheet } from '@/shell/dialogs'

/** What both forms of a plan ask for. */
export type Plan = Record<'SuiFangRQ' | 'SuiFangLB' | 'SuiFangFS' | 'ZhiXingSJ' | 'SuiFangNR', string>

export async function chooseDay(plan: Plan, field: 'SuiFangRQ' | 'ZhiXingSJ') {
  plan[field] = (await pickDate({ title: '选择时间', preset: plan[field] })) ?? plan[field]
}

const offered = { SuiFangLB: ['门诊', '住院'], SuiFangFS: ['电话', '其他'] }

export async function chooseKind(plan: Plan, field: keyof typeof offered) {
  const buttons = offered[field]
  plan[field] = buttons[await actionSheet({ buttons, chosen: buttons.indexOf(plan[field]) })] ?? plan[field]
}
