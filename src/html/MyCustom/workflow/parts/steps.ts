import { asText, is, type Loose } from '@/script/loose'
import type { StartStepRecord, WorkflowStepOptions } from '@/script/rows/workflow'

export interface Participant {
  /** The text that stands for the person in answers and requests. */
  entry: string
  name: string
  department: string
}

const entriesOf = (list: string | null | undefined) => asText(list).split('||').filter(Boolean)

export const participantsOf = (CanYuZhe: string | null | undefined): Participant[] =>
  entriesOf(CanYuZhe)
    .map(entry => {
      const [name, department = ''] = (entry.split(':')[1] ?? '').split(',')
      return { entry, name, department }
    })
    .filter(({ name }) => name)

/** The name. Namesakes also show their department, or their number if they share the department. */
export function labelOf({ entry, name, department }: Participant, all: Participant[]): string {
  const namesakes = all.filter(other => other.name === name && other.entry !== entry)
  const isAlone = namesakes.every(other => other.department !== department)
  const mark = isAlone ? department : entry.split(':')[0]
  return namesakes.length && mark ? `${name}(${mark})` : name
}

export const byDepartment = (people: Participant[]) =>
  [...new Set(people.map(({ department }) => department))].map(department => ({
    department,
    people: people.filter(person => person.department === department)
  }))

/** Adds the entry at the end of the list, or removes it if it was there. */
export const toggled = (chosen: string[], entry: string) =>
  chosen.includes(entry) ? chosen.filter(one => one !== entry) : [...chosen, entry]

export interface Operation {
  label: string
  id: Loose
  /** Returns the item to whoever started it, so no handlers are chosen. */
  isReject: boolean
}

export function operationsOf(step: WorkflowStepOptions): Operation[] {
  const all: [string | null, Loose][] = [
    [step.XiaYiBMC, step.XiaYiBID],
    [step.ShangYiBMC, step.ShangYiBID],
    [step.BoHuiFQRMC, step.BoHuiFQRID]
  ]
  return all
    .filter(([label]) => label)
    .map(([label, id]) => ({
      label: asText(label).replace(';', ''),
      id,
      isReject: !!step.BoHuiFQRMC && is(id, step.BoHuiFQRID)
    }))
}

/** Handlers are required only if the item can also be rejected. */
export function operationRules(
  step: WorkflowStepOptions | undefined,
  operation: Operation | undefined,
  handlers: string[]
): [unknown, string][] {
  const needsHandler = step?.BoHuiFQRMC && !operation?.isReject && participantsOf(step.CanYuZhe).length
  return [
    [!asText(operation?.id) || is(operation?.id, 0), '请选择操作'],
    [needsHandler && !handlers.length, '请选择后续处理人']
  ]
}

export const jumpTargetsOf = (step: StartStepRecord) =>
  entriesOf(step.TiaoZhuanBZ).map(entry => {
    const [name, id = ''] = entry.split(',')
    return { name, id }
  })

export interface FirstStep {
  isJump: boolean
  handlers: string[]
  target: string
}

/** Only what belongs to the chosen step is sent. */
export const firstStepParams = (step: StartStepRecord, { isJump, handlers, target }: FirstStep) => ({
  BuZhouID: (isJump ? step.TiaoZhuanBZID : step.XiaYiBID) ?? '',
  TiaoZhuanHDID: isJump ? target : '',
  ZhiDingHXCYZ: isJump ? '' : handlers.join('||')
})
