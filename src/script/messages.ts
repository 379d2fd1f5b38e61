import { alert, toast } from '@/shell/dialogs'

/** The app's usual notice. */
export const M_alert = (message: string) => alert({ title: '提示', text: message })

export const M_toast = (message: string, position?: 'middle' | 'bottom') =>
  toast(message, undefined, position || 'middle')
