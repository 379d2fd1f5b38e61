import { M_alert } from '@/script/messages'

/** Whether a form may be saved. If not, the user sees the text of the first broken rule. */
export function passes(
  rules: [broken: unknown, text: string][],
  show: (text: string) => void = M_alert
): boolean {
  const first = rules.find(([broken]) => broken)
  if (first) show(first[1])
  return !first
}
