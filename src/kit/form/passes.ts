import { alert } from '@/shell/dialogs'

/** Whether a form may be saved: the user is told the text of the first rule that is broken. */
export function passes(
  rules: [broken: unknown, text: string][],
  tell: (text: string) => void = text => alert({ title: '提示', text })
): boolean {
  const first = rules.find(([broken]) => broken)
  if (first) tell(first[1])
  return !first
}
