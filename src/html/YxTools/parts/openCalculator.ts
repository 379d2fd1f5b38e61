import { openWindow } from '@/shell/windows'
import { findCalculatorByCode } from './catalogue'

/** Opens a calculator under its own title, whatever a favourite calls it; an unknown code opens nothing. */
export function openWin(code: unknown): void {
  const calculator = findCalculatorByCode(code)
  if (!calculator) return
  const pageParam = { title: calculator.title, frameName: calculator.code }
  openWindow({ page: 'html/YxTools/YxToolsDetialContainer', pageParam, reload: true })
}
