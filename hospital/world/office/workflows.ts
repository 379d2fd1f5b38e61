import { addDays, atHour, dayText, timeText } from '../../dates'
import { oncePer } from '../../oncePer'
import type { Institution } from '../institution'
import type { Paper } from '../papers'
import type { Staff } from '../staff'
import { processes, type Process } from './data/processes'

export interface Handling {
  step: number
  by: Staff
  time: Date
  result: string
  opinion: string
}

export interface Workflow {
  id: string
  process: Process
  initiator: Staff
  /** By the name of the field. */
  values: Record<string, unknown>
  /** A sample document, or the path of an uploaded picture. */
  attachments: (Paper | string)[]
  /** 0 is with the initiator; one more than the last step is the end. */
  step: number
  /** Any of them may handle the workflow. Empty when it has ended. */
  handlers: Staff[]
  /** The start comes first. */
  history: Handling[]
}

const workflowsOf = oncePer((_: Institution): Workflow[] => [])

export const stepName = ({ steps }: Process, step: number) =>
  step === 0 ? '发起申请' : (steps[step - 1]?.[0] ?? '已结束')

/** An id that changes with every decision, so that a decision on an outdated state can be refused. */
export const taskOf = ({ id, history }: Workflow) => `${id}-${history.length}`

/** Fields for the `extra` of a push about a workflow. */
export const approvalPush = (workflow: Workflow) => ({
  流程ID: workflow.id,
  当前活动ID: taskOf(workflow),
  附件数量: workflow.attachments.length
})

/** Who may handle a step: the seniors of its department, but never the initiator. */
export function candidates(institution: Institution, process: Process, initiator: Staff, step: number) {
  if (step > process.steps.length) return []
  const [, name = initiator.department.name] = process.steps[step - 1]
  return institution.staff.filter(
    person =>
      person.department.name === name && person !== initiator && (person.post || person.title === '主治医师')
  )
}

export function startWorkflow(
  institution: Institution,
  start: Omit<Workflow, 'id' | 'history'>,
  time: Date
): Workflow {
  const all = workflowsOf(institution)
  const history = [{ step: 0, by: start.initiator, time, result: '发起', opinion: '' }]
  const workflow = { ...start, id: String(all.length + 1), history }
  all.push(workflow)
  return workflow
}

export function passOn(
  workflow: Workflow,
  handling: Omit<Handling, 'step'>,
  step: number,
  handlers: Staff[]
) {
  workflow.history.push({ ...handling, step: workflow.step })
  Object.assign(workflow, { step, handlers })
}

const prepared = new WeakSet<Staff>()

/** All workflows of the hospital. Each user starts with samples: two to handle, and two that have ended. */
export function workflowsFor(institution: Institution, user: Staff): Workflow[] {
  if (!prepared.has(user)) prepare(institution, user)
  return workflowsOf(institution)
}

function prepare(institution: Institution, user: Staff) {
  prepared.add(user)
  const [study, leave, technique, repair] = processes
  const colleagues = institution.staff.filter(
    person => person.department === user.department && person !== user
  )
  const [junior, another] = colleagues.toReversed()

  function example(process: Process, initiator: Staff, handler: Staff, daysAgo: number) {
    const time =
      daysAgo < 1 ? addDays(institution.began, -daysAgo) : atHour(addDays(institution.began, -daysAgo), 9, 20)
    const values = Object.fromEntries(
      process.example.map((value, position) => [
        process.fields[position].name,
        typeof value === 'number' ? dayText(addDays(time, value)) : value
      ])
    )
    const attachments = process.attachment ? [process.attachment] : []
    const start = { process, initiator, values, attachments, step: 1, handlers: [handler] }
    return startWorkflow(institution, start, time)
  }

  /** Every handler agrees, each a day after the one before. */
  function approve(workflow: Workflow) {
    const { process, initiator, values, history } = workflow
    while (workflow.handlers.length) {
      const [by] = workflow.handlers
      const time = addDays(history.at(-1)!.time, 1.05)
      const filled = { choice: '1', tick: true, signOff: `${by.name} ${timeText(time)}`, date: dayText(time) }
      for (const { name, kind } of process.fields.filter(({ step }) => step === workflow.step))
        values[name] = kind && kind !== 'choices' ? filled[kind] : '已处理完毕。'
      const next = workflow.step + 1
      const handlers = candidates(institution, process, initiator, next).slice(-1)
      passOn(workflow, { by, time, result: '同意', opinion: '同意' }, next, handlers)
    }
  }

  approve(example(leave, user, colleagues[0], 20))
  approve(example(user.category === '医生' ? technique : repair, another, user, 9))
  example(study, junior, user, 1)
  example(leave, another, user, 0.1)
}
