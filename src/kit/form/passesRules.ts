import { M_alert } from '@/script/messages'

/** Whether a form may be saved. If not, the user sees the text of the first broken rule. */
export function passesRules(
  rules: [broken: unknown, text: string][],
  showMessage: (text: string) => void = M_alert
): boolean {
  const brokenRule = rules.find(([isBroken]) => isBroken)
  if (brokenRule) showMessage(brokenRule[1])
  return !brokenRule
}
