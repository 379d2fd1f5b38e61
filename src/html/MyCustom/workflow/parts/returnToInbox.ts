import { closeAbove, closeWindow } from '@/shell/windows'

/** Back to the inbox, under either of its names. Without one, after a push for example, the task's windows close. */
export function returnToInbox(windowsOfTask: string[]): void {
  if (!closeAbove('WorkFlowListContainer') && !closeAbove('WorkFlowListContainerLC'))
    windowsOfTask.forEach(closeWindow)
}
