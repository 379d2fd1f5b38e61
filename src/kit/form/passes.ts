import { M_alert } from '@/script/messages'

/** Whether a form may be saved: the user is told the text of the first rule that is broken. */
export function passes(
  rules: [broken: unknown, text: string][],
  tell: (text: string) => void = M_alert
): boolean {
  const first = rules.find(([broken]) => broken)
  if (first) tell(first[1])
  return !first
}
