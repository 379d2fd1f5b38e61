import { alert, confirm, toast } from '@/shell/dialogs'

export const M_alert = (message: string) => alert({ title: '提示', text: message })

export const systemAlert = (message: string) => alert({ title: '系统提示', text: message })

/** True when the user confirms. */
export const M_confirm = async (message: string): Promise<boolean> =>
  (await confirm({ title: '提示', text: message, buttons: ['确定', '取消'] })) === 0

export const M_toast = (message: string, position?: 'middle' | 'bottom') =>
  toast(message, undefined, position || 'middle')
