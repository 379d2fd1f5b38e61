import type {
  RunningFormField,
  StartFormField,
  StartStepRecord,
  WorkflowAttachment,
  WorkflowHistoryEntry,
  WorkflowListRow,
  WorkflowStepOptions
} from '../../../src/script/rows/workflow'
import { minuteText } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import { categories, processes, type Process, type ProcessField } from '../../world/office/data/processes'
import {
  approvalPush,
  candidates,
  passOn,
  startWorkflow,
  stepName,
  taskOf,
  workflowsFor,
  type Workflow
} from '../../world/office/workflows'
import { attachFile } from '../../world/papers'
import type { Staff } from '../../world/staff'

/** Ids of the decisions that are possible at a step. */
const ways = { next: '11', back: '12', reject: '13', jump: '14' }

const inboxes: Record<string, (workflow: Workflow, user: Staff) => boolean> = {
  待办: ({ handlers }, user) => handlers.includes(user),
  已办: ({ history }, user) => history.slice(1).some(({ by }) => by === user),
  发起: ({ initiator }, user) => initiator === user
}

const visibleWorkflows = ({ institution, user }: Context) =>
  workflowsFor(institution, user).filter(workflow => Object.values(inboxes).some(has => has(workflow, user)))
const workflowOf = (id: unknown, context: Context) =>
  visibleWorkflows(context).find(workflow => workflow.id === String(id)) ?? refuse('流程不存在')
const processOf = (id: unknown) =>
  processes.find(process => process.id === String(id)) ?? refuse('流程不存在')

const asList = (list: unknown[]) => ({ LiuChengNR: JSON.stringify(list) })
const entryOf = ({ number, name, department }: Staff) =>
  `${number}:${name},${department.name},${department.id}`

export default defineActions({
  'API_BingRenYW.svc': {
    GetShenPiList({ LiuChengZT, LeiXingID, MeiYeSL, YeMa }, context): WorkflowListRow[] {
      const found = visibleWorkflows(context)
        .filter(workflow => inboxes[LiuChengZT]?.(workflow, context.user))
        .filter(({ process }) => !LeiXingID || process.category === String(LeiXingID))
        .sort((a, b) => +b.history[0].time - +a.history[0].time)
      return found
        .slice((YeMa - 1) * MeiYeSL, YeMa * MeiYeSL)
        .map(workflow => listRow(workflow, found.length))
    },

    GetShenPiNR({ LiuChengID }, context) {
      const workflow = workflowOf(LiuChengID, context)
      return asList(workflow.process.fields.map(runningField(workflow, context.user)))
    },

    GetChaKanFJ({ LiuChengID }, context) {
      const { id, attachments } = workflowOf(LiuChengID, context)
      const folder = `${context.institution.id}/workflow${id}`
      return asList(
        attachments.map((file, position): WorkflowAttachment =>
          typeof file === 'string'
            ? { WenJianM: `照片${position + 1}.jpg`, WenJianLJ: context.address(file) }
            : {
                WenJianM: `${file.title}.pdf`,
                WenJianLJ: attachFile(context, `${folder}/${position}.pdf`, file)
              }
        )
      )
    },

    GetShenPiLS({ LiuChengID }, context): WorkflowHistoryEntry[] {
      const { process, history, handlers, step } = workflowOf(LiuChengID, context)
      const pending = handlers.map(by => ({ step, by, time: undefined, result: '--', opinion: '' }))
      return [...history, ...pending].map(({ step, by, time, result, opinion }) => ({
        ChuLiLSBZMC: stepName(process, step),
        ShenPiRen: by.name,
        ShenPiRKS: by.department.name,
        ShenPiSJ: time ? minuteText(time) : null,
        ChuLiZT: result,
        ChuLiYJ: opinion
      }))
    },

    GetShenPiLC({ LiuChengID }, context): WorkflowStepOptions[] {
      const workflow = workflowOf(LiuChengID, context)
      const { process, initiator, step, handlers } = workflow
      if (!handlers.includes(context.user)) refuse('该流程已被处理')
      const next = candidates(context.institution, process, initiator, step + 1)
      const before = stepBefore(workflow)
      return [
        {
          RenWuID: taskOf(workflow),
          XiaYiBMC: next.length ? `提交${stepName(process, step + 1)};` : '同意并办结;',
          XiaYiBID: ways.next,
          ShangYiBMC: before ? `退回${stepName(process, before.step)};` : null,
          ShangYiBID: before ? ways.back : null,
          BoHuiFQRMC: step ? '驳回发起人;' : null,
          BoHuiFQRID: step ? ways.reject : null,
          CanYuZhe: next.map(entryOf).join('||')
        }
      ]
    },

    SaveShenPi({ RenWuID, BuZhouID, ChuLiYJ, ZhiDingHXCYZ, BiaoDanSJ }, context) {
      const { user, now } = context
      const workflow =
        visibleWorkflows(context).find(one => taskOf(one) === RenWuID && one.handlers.includes(user)) ??
        refuse('该流程已被处理')
      const { step, handlers, result } = route(workflow, String(BuZhouID), ZhiDingHXCYZ, context)
      Object.assign(workflow.values, valuesOf(BiaoDanSJ, workflow.process, workflow.step))
      passOn(workflow, { by: user, time: now, result, opinion: ChuLiYJ }, step, handlers)
      notifyHandlers(workflow, context)
    },

    GetFaQiLXList: () =>
      Object.entries(categories).map(([LeiXingID, LeiXingMC]) => ({ LeiXingID, LeiXingMC })),

    GetFaQiLCList: ({ LeiXingID }) =>
      processes
        .filter(({ category }) => category === String(LeiXingID))
        .map(({ id, name }) => ({ LiuChengID: id, LiuChengMC: name })),

    GetFaQiLCNR: ({ LiuChengID }) => asList(fieldsAt(processOf(LiuChengID), 0).map(startField)),

    GetFaQiLCDCL({ LiuChengID }, { institution, user }): StartStepRecord[] {
      const process = processOf(LiuChengID)
      const later = process.steps.map(([name], position) => `${name},${position + 1}`).slice(1)
      return [
        {
          XiaYiBID: ways.next,
          XiaYiBMC: `提交${stepName(process, 1)}`,
          CanYuZhe: candidates(institution, process, user, 1).map(entryOf).join('||'),
          TiaoZhuanBZID: ways.jump,
          TiaoZhuanMC: '直接送至',
          TiaoZhuanBZ: later.join('||')
        }
      ]
    },

    async SaveFaQiLC({ LiuChengID, BiaoDanSJ, FuJianSJ, BuZhouID, TiaoZhuanHDID, ZhiDingHXCYZ }, context) {
      const { hospital, institution, user, now } = context
      const process = processOf(LiuChengID)
      const step = { [ways.next]: 1, [ways.jump]: Number(TiaoZhuanHDID) }[BuZhouID]
      if (!process.steps[step - 1]) refuse('请选择下一步')
      const handlers = chosenHandlers(candidates(institution, process, user, step), ZhiDingHXCYZ)
      const values = valuesOf(BiaoDanSJ, process, 0)
      const photos: { FuJianSJ: string }[] = JSON.parse(FuJianSJ)
      const attachments = await Promise.all(photos.map(photo => hospital.keep(pictureIn(photo.FuJianSJ))))
      notifyHandlers(
        startWorkflow(institution, { process, initiator: user, values, attachments, step, handlers }, now),
        context
      )
    }
  }
})

/** The latest approval of an earlier step. */
const stepBefore = ({ history, step }: Workflow) => history.findLast(done => done.step && done.step < step)

function route(workflow: Workflow, way: string, names: string, { institution }: Context) {
  const { process, initiator, step } = workflow
  const before = stepBefore(workflow)
  if (way === ways.back && before) return { step: before.step, handlers: [before.by], result: '退回' }
  if (way === ways.reject && step) return { step: 0, handlers: [initiator], result: '不同意' }
  if (way !== ways.next) refuse('请选择操作')
  const handlers = chosenHandlers(candidates(institution, process, initiator, step + 1), names)
  return { step: step + 1, handlers, result: step ? '同意' : '重新提交' }
}

/** The chosen handlers, or all candidates if none was chosen. */
function chosenHandlers(people: Staff[], names: string) {
  if (!names) return people
  return names
    .split('||')
    .map(entry => people.find(one => entryOf(one) === entry) ?? refuse('后续处理人有误'))
}

function notifyHandlers(workflow: Workflow, { hospital }: Context) {
  const text = `${workflow.initiator.name}的${workflow.process.name}等待您处理`
  const extra = { 新消息模块: '新审批推送', ...approvalPush(workflow) }
  for (const { id } of workflow.handlers) hospital.pushes.send(id, { title: '待办审批', text, extra })
}

const pictureIn = (text: string) =>
  new File([Buffer.from(text.replace(/^data:.*?,/, ''), 'base64')], 'photo.jpg', { type: 'image/jpeg' })

const fieldsAt = ({ fields }: Process, at: number) => fields.filter(({ step = 0 }) => step === at)

/** A form's values for the fields of one step. Values for other fields are ignored. */
function valuesOf(form: string, process: Process, step: number) {
  const sent: RunningFormField[] = JSON.parse(form)
  return Object.fromEntries(
    fieldsAt(process, step).map(({ name, kind, isOptional }) => {
      const value = sent.find(({ NAME }) => NAME === name)?.Value ?? ''
      if (value === '' && !isOptional) refuse(`${name}不能为空`)
      return [name, kind === 'date' ? String(value).replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3') : value]
    })
  )
}

function listRow(workflow: Workflow, ShuLiang: number): WorkflowListRow {
  const { id, process, initiator, values, step, history, attachments } = workflow
  return {
    LiuChengID: id,
    LiuChengMC: process.name,
    DangQianBZMC: stepName(process, step),
    LaiWenBT: String(values[process.fields[0].name]),
    FaQiKS: initiator.department.name,
    FaQiRen: initiator.name,
    FaQiSJ: minuteText(history[0].time),
    DangQianHDID: taskOf(workflow),
    FuJianSL: attachments.length,
    ShuLiang
  }
}

const choiceText = ({ choices }: ProcessField) =>
  choices?.map((text, at) => `${text}^${at + 1}`).join('/') ?? null

const runningField =
  ({ values, step, handlers }: Workflow, user: Staff) =>
  (field: ProcessField, position: number): RunningFormField & { XH: number } => {
    const { name, kind, length = 50, isOptional, step: filledAt = 0 } = field
    return {
      XH: position + 1,
      NAME: name,
      Value: (values[name] ?? null) as RunningFormField['Value'],
      WEIKONG: filledAt === step && !isOptional ? 0 : 1,
      LX: kind === 'date' ? 4 : kind === 'tick' ? 2 : 1,
      SX: kind === 'signOff' ? 9 : kind === 'choice' || kind === 'tick' ? 4 : 0,
      ZDPB: filledAt === step && handlers.includes(user) ? 0 : 1,
      CD: length,
      QZFW: kind === 'choice' ? choiceText(field) : null
    }
  }

const startField = (field: ProcessField): StartFormField => ({
  LIEMINGC: field.name,
  Value: null,
  WEIKONG: field.isOptional ? 1 : 0,
  LEIXING: field.kind === 'date' ? 4 : 1,
  SHUXING: field.choices ? 4 : 0,
  SHUXINGQF: field.kind === 'choices' ? 1 : 0,
  QUZHIFW: choiceText(field),
  CHANGDU: field.length ?? 50,
  ZHUJIAN: 0
})
