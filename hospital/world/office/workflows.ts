import { addDays, atHour, dayText, timeText } from '../../dates'
import { memoize } from '../../memoize'
import type { Institution } from '../institution'
import type { Paper } from '../papers'
import type { Staff } from '../staff'
import { processes, type WorkflowProcess } from './data/processes'

export interface HandledStep {
  step: number
  handler: Staff
  time: Date
  result: string
  opinion: string
}

export interface Workflow {
  id: string
  process: WorkflowProcess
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
  history: HandledStep[]
}

const workflowsOf = memoize((_: Institution): Workflow[] => [])

export const stepNameOf = ({ steps }: WorkflowProcess, step: number) =>
  step === 0 ? '发起申请' : (steps[step - 1]?.[0] ?? '已结束')

/** An id that changes with every decision, so that a decision on an outdated state can be refused. */
export const taskIdOf = ({ id, history }: Workflow) => `${id}-${history.length}`

/** Fields for the `extra` of a push about a workflow. */
export const pushFieldsOf = (workflow: Workflow) => ({
  流程ID: workflow.id,
  当前活动ID: taskIdOf(workflow),
  附件数量: workflow.attachments.length
})

/** Who may handle a step: the seniors of its department, but never the initiator. */
export function candidatesFor(
  institution: Institution,
  process: WorkflowProcess,
  initiator: Staff,
  step: number
) {
  if (step > process.steps.length) return []
  const [, departmentName = initiator.department.name] = process.steps[step - 1]
  return institution.staff.filter(
    person =>
      person.department.name === departmentName &&
      person !== initiator &&
      (person.post || person.title === '主治医师')
  )
}

export function startWorkflow(
  institution: Institution,
  initialState: Omit<Workflow, 'id' | 'history'>,
  time: Date
): Workflow {
  const workflows = workflowsOf(institution)
  const history = [{ step: 0, handler: initialState.initiator, time, result: '发起', opinion: '' }]
  const workflow = { ...initialState, id: String(workflows.length + 1), history }
  workflows.push(workflow)
  return workflow
}

export function moveToStep(
  workflow: Workflow,
  handledStep: Omit<HandledStep, 'step'>,
  step: number,
  handlers: Staff[]
) {
  workflow.history.push({ ...handledStep, step: workflow.step })
  Object.assign(workflow, { step, handlers })
}

const usersWithSamples = new WeakSet<Staff>()

/** All workflows of the hospital. Each user starts with samples: two to handle, and two that have ended. */
export function allWorkflowsWithSamplesFor(institution: Institution, user: Staff): Workflow[] {
  if (!usersWithSamples.has(user)) addSampleWorkflows(institution, user)
  return workflowsOf(institution)
}

function addSampleWorkflows(institution: Institution, user: Staff) {
  usersWithSamples.add(user)
  const [studyProcess, leaveProcess, techniqueProcess, repairProcess] = processes
  const colleagues = institution.staff.filter(
    person => person.department === user.department && person !== user
  )
  const [juniorColleague, otherColleague] = colleagues.toReversed()

  function startSampleWorkflow(process: WorkflowProcess, initiator: Staff, handler: Staff, daysAgo: number) {
    const time =
      daysAgo < 1
        ? addDays(institution.worldStart, -daysAgo)
        : atHour(addDays(institution.worldStart, -daysAgo), 9, 20)
    const values = Object.fromEntries(
      process.exampleValues.map((value, index) => [
        process.fields[index].name,
        typeof value === 'number' ? dayText(addDays(time, value)) : value
      ])
    )
    const attachments = process.attachment ? [process.attachment] : []
    const initialState = { process, initiator, values, attachments, step: 1, handlers: [handler] }
    return startWorkflow(institution, initialState, time)
  }

  /** Every handler agrees, each a day after the one before. */
  function approveAllSteps(workflow: Workflow) {
    const { process, initiator, values, history } = workflow
    while (workflow.handlers.length) {
      const [handler] = workflow.handlers
      const time = addDays(history.at(-1)!.time, 1.05)
      const valueByKind = {
        choice: '1',
        tick: true,
        signOff: `${handler.name} ${timeText(time)}`,
        date: dayText(time)
      }
      for (const { name, kind } of process.fields.filter(({ stepNumber: step }) => step === workflow.step))
        values[name] = kind && kind !== 'choices' ? valueByKind[kind] : '已处理完毕。'
      const nextStep = workflow.step + 1
      const handlers = candidatesFor(institution, process, initiator, nextStep).slice(-1)
      moveToStep(workflow, { handler, time, result: '同意', opinion: '同意' }, nextStep, handlers)
    }
  }

  approveAllSteps(startSampleWorkflow(leaveProcess, user, colleagues[0], 20))
  approveAllSteps(
    startSampleWorkflow(user.category === '医生' ? techniqueProcess : repairProcess, otherColleague, user, 9)
  )
  startSampleWorkflow(studyProcess, juniorColleague, user, 1)
  startSampleWorkflow(leaveProcess, otherColleague, user, 0.1)
}
