import { isOwnDecision } from '@/kit/form/ownDecision'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { StartStepRecord, WorkflowHistoryEntry, WorkflowStepOptions } from '@/script/rows/workflow'

export interface Participant {
  /** The text that stands for the person in answers and requests. */
  entry: string
  name: string
  department: string
}

const entriesOf = (listText: string | null | undefined) => asText(listText).split('||').filter(Boolean)

export const participantsOf = (CanYuZhe: string | null | undefined): Participant[] =>
  entriesOf(CanYuZhe)
    .map(entry => {
      const [name, department = ''] = (entry.split(':')[1] ?? '').split(',')
      return { entry, name, department }
    })
    .filter(({ name }) => name)

/** The name. Namesakes also show their department, or their number if they share the department. */
export function participantLabelOf(
  { entry, name, department }: Participant,
  participants: Participant[]
): string {
  const namesakes = participants.filter(other => other.name === name && other.entry !== entry)
  const isOnlyInDepartment = namesakes.every(other => other.department !== department)
  const distinction = isOnlyInDepartment ? department : entry.split(':')[0]
  return namesakes.length && distinction ? `${name}(${distinction})` : name
}

export const groupByDepartment = (people: Participant[]) =>
  [...new Set(people.map(({ department }) => department))].map(department => ({
    department,
    people: people.filter(person => person.department === department)
  }))

/** Adds the entry at the end of the list, or removes it if it was there. */
export const withToggledEntry = (chosenEntries: string[], entry: string) =>
  chosenEntries.includes(entry) ? chosenEntries.filter(one => one !== entry) : [...chosenEntries, entry]

export interface Operation {
  label: string
  id: ServiceValue
  /** Returns the item to whoever started it, so no handlers are chosen. */
  isRejection: boolean
}

export function operationsOf(stepOptions: WorkflowStepOptions): Operation[] {
  const labelsAndIds: [string | null, ServiceValue][] = [
    [stepOptions.XiaYiBMC, stepOptions.XiaYiBID],
    [stepOptions.ShangYiBMC, stepOptions.ShangYiBID],
    [stepOptions.BoHuiFQRMC, stepOptions.BoHuiFQRID]
  ]
  return labelsAndIds
    .filter(([label]) => label)
    .map(([label, id]) => ({
      label: asText(label).replace(';', ''),
      id,
      isRejection: !!stepOptions.BoHuiFQRMC && equals(id, stepOptions.BoHuiFQRID)
    }))
}

/** Handlers are required only if the item can also be rejected. */
export function operationRulesFor(
  stepOptions: WorkflowStepOptions | undefined,
  operation: Operation | undefined,
  handlerEntries: string[]
): [unknown, string][] {
  const needsHandler =
    stepOptions?.BoHuiFQRMC && !operation?.isRejection && participantsOf(stepOptions.CanYuZhe).length
  return [
    [!asText(operation?.id) || equals(operation?.id, 0), '请选择操作'],
    [needsHandler && !handlerEntries.length, '请选择后续处理人']
  ]
}

/** Whether the last step that was handled shows the user's own decision. For one whose answer was lost. */
export function isHandledByUser(history: WorkflowHistoryEntry[], opinion: string): boolean {
  const isInProgress = ({ ChuLiZT }: WorkflowHistoryEntry) => equals(ChuLiZT, '--')
  // If the user also has the present step, the last opinion may be their own on the step before.
  if (history.some(entry => isInProgress(entry) && isOwnDecision(entry.ShenPiRen))) return false
  const lastEntry = history.findLast(entry => !isInProgress(entry))
  return !!lastEntry && isOwnDecision(lastEntry.ShenPiRen, [opinion, lastEntry.ChuLiYJ])
}

export const jumpTargetsOf = (stepOptions: StartStepRecord) =>
  entriesOf(stepOptions.TiaoZhuanBZ).map(entry => {
    const [name, id = ''] = entry.split(',')
    return { name, id }
  })

export interface FirstStep {
  jumpsAhead: boolean
  handlerEntries: string[]
  targetId: string
}

/** Only what belongs to the chosen step is sent. */
export const firstStepParams = (
  stepOptions: StartStepRecord,
  { jumpsAhead, handlerEntries, targetId }: FirstStep
) => ({
  BuZhouID: (jumpsAhead ? stepOptions.TiaoZhuanBZID : stepOptions.XiaYiBID) ?? '',
  TiaoZhuanHDID: jumpsAhead ? targetId : '',
  ZhiDingHXCYZ: jumpsAhead ? '' : handlerEntries.join('||')
})
