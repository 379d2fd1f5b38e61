import { alert, confirm, toast } from '@/shell/dialogs'

/** The app's usual notice. */
export const M_alert = (message: string) => alert({ title: '提示', text: message })

/** The same under the title that some pages have. */
export const systemAlert = (message: string) => alert({ title: '系统提示', text: message })

/** The usual question before something is done: whether the user wants it. */
export const M_confirm = async (message: string): Promise<boolean> =>
  (await confirm({ title: '提示', text: message, buttons: ['确定', '取消'] })) === 0

export const M_toast = (message: string, position?: 'middle' | 'bottom') =>
  toast(message, undefined, position || 'middle')
