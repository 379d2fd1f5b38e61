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
import {
  categoryNames,
  processes,
  type WorkflowProcess,
  type ProcessField
} from '../../world/office/data/processes'
import {
  pushFieldsOf,
  candidatesFor,
  moveToStep,
  startWorkflow,
  stepNameOf,
  taskIdOf,
  allWorkflowsWithSamplesFor,
  type Workflow
} from '../../world/office/workflows'
import { createPaperFile } from '../../world/papers'
import type { Staff } from '../../world/staff'

/** Ids of the decisions that are possible at a step. */
const decisionIds = { next: '11', back: '12', reject: '13', jump: '14' }

const inboxFilters: Record<string, (workflow: Workflow, user: Staff) => boolean> = {
  待办: ({ handlers }, user) => handlers.includes(user),
  已办: ({ history }, user) => history.slice(1).some(({ handler }) => handler === user),
  发起: ({ initiator }, user) => initiator === user
}

const visibleWorkflowsOf = ({ institution, user }: Context) =>
  allWorkflowsWithSamplesFor(institution, user).filter(workflow =>
    Object.values(inboxFilters).some(isInInbox => isInInbox(workflow, user))
  )
const findWorkflow = (id: unknown, context: Context) =>
  visibleWorkflowsOf(context).find(workflow => workflow.id === String(id)) ?? refuse('流程不存在')
const findProcess = (id: unknown) =>
  processes.find(process => process.id === String(id)) ?? refuse('流程不存在')

const toJsonAnswer = (list: unknown[]) => ({ LiuChengNR: JSON.stringify(list) })
const handlerTextOf = ({ staffNumber, name, department }: Staff) =>
  `${staffNumber}:${name},${department.name},${department.id}`

export default defineActions({
  'API_BingRenYW.svc': {
    GetShenPiList({ LiuChengZT, LeiXingID, MeiYeSL, YeMa }, context): WorkflowListRow[] {
      const matchingWorkflows = visibleWorkflowsOf(context)
        .filter(workflow => inboxFilters[LiuChengZT]?.(workflow, context.user))
        .filter(({ process }) => !LeiXingID || process.category === String(LeiXingID))
        .sort((a, b) => +b.history[0].time - +a.history[0].time)
      return matchingWorkflows
        .slice((YeMa - 1) * MeiYeSL, YeMa * MeiYeSL)
        .map(workflow => toListRow(workflow, matchingWorkflows.length))
    },

    GetShenPiNR({ LiuChengID }, context) {
      const workflow = findWorkflow(LiuChengID, context)
      return toJsonAnswer(workflow.process.fields.map(toRunningField(workflow, context.user)))
    },

    GetChaKanFJ({ LiuChengID }, context) {
      const { id, attachments } = findWorkflow(LiuChengID, context)
      const folder = `${context.institution.id}/workflow${id}`
      return toJsonAnswer(
        attachments.map((file, position): WorkflowAttachment =>
          typeof file === 'string'
            ? { WenJianM: `照片${position + 1}.jpg`, WenJianLJ: context.addressOf(file) }
            : {
                WenJianM: `${file.title}.pdf`,
                WenJianLJ: createPaperFile(context, `${folder}/${position}.pdf`, file)
              }
        )
      )
    },

    GetShenPiLS({ LiuChengID }, context): WorkflowHistoryEntry[] {
      const { process, history, handlers, step } = findWorkflow(LiuChengID, context)
      const pendingEntries = handlers.map(handler => ({
        step,
        handler,
        time: undefined,
        result: '--',
        opinion: ''
      }))
      return [...history, ...pendingEntries].map(({ step, handler, time, result, opinion }) => ({
        ChuLiLSBZMC: stepNameOf(process, step),
        ShenPiRen: handler.name,
        ShenPiRKS: handler.department.name,
        ShenPiSJ: time ? minuteText(time) : null,
        ChuLiZT: result,
        ChuLiYJ: opinion
      }))
    },

    GetShenPiLC({ LiuChengID }, context): WorkflowStepOptions[] {
      const workflow = findWorkflow(LiuChengID, context)
      const { process, initiator, step, handlers } = workflow
      if (!handlers.includes(context.user)) refuse('该流程已被处理')
      const nextHandlers = candidatesFor(context.institution, process, initiator, step + 1)
      const previousApproval = findPreviousApproval(workflow)
      return [
        {
          RenWuID: taskIdOf(workflow),
          XiaYiBMC: nextHandlers.length ? `提交${stepNameOf(process, step + 1)};` : '同意并办结;',
          XiaYiBID: decisionIds.next,
          ShangYiBMC: previousApproval ? `退回${stepNameOf(process, previousApproval.step)};` : null,
          ShangYiBID: previousApproval ? decisionIds.back : null,
          BoHuiFQRMC: step ? '驳回发起人;' : null,
          BoHuiFQRID: step ? decisionIds.reject : null,
          CanYuZhe: nextHandlers.map(handlerTextOf).join('||')
        }
      ]
    },

    SaveShenPi({ RenWuID, BuZhouID, ChuLiYJ, ZhiDingHXCYZ, BiaoDanSJ }, context) {
      const { user, now } = context
      const workflow =
        visibleWorkflowsOf(context).find(one => taskIdOf(one) === RenWuID && one.handlers.includes(user)) ??
        refuse('该流程已被处理')
      const { step, handlers, result } = resolveDecision(workflow, String(BuZhouID), ZhiDingHXCYZ, context)
      Object.assign(workflow.values, valuesOf(BiaoDanSJ, workflow.process, workflow.step))
      moveToStep(workflow, { handler: user, time: now, result, opinion: ChuLiYJ }, step, handlers)
      notifyHandlers(workflow, context)
    },

    GetFaQiLXList: () =>
      Object.entries(categoryNames).map(([LeiXingID, LeiXingMC]) => ({ LeiXingID, LeiXingMC })),

    GetFaQiLCList: ({ LeiXingID }) =>
      processes
        .filter(({ category }) => category === String(LeiXingID))
        .map(({ id, name }) => ({ LiuChengID: id, LiuChengMC: name })),

    GetFaQiLCNR: ({ LiuChengID }) => toJsonAnswer(fieldsOfStep(findProcess(LiuChengID), 0).map(toStartField)),

    GetFaQiLCDCL({ LiuChengID }, { institution, user }): StartStepRecord[] {
      const process = findProcess(LiuChengID)
      const laterStepTexts = process.steps.map(([name], position) => `${name},${position + 1}`).slice(1)
      return [
        {
          XiaYiBID: decisionIds.next,
          XiaYiBMC: `提交${stepNameOf(process, 1)}`,
          CanYuZhe: candidatesFor(institution, process, user, 1).map(handlerTextOf).join('||'),
          TiaoZhuanBZID: decisionIds.jump,
          TiaoZhuanMC: '直接送至',
          TiaoZhuanBZ: laterStepTexts.join('||')
        }
      ]
    },

    async SaveFaQiLC({ LiuChengID, BiaoDanSJ, FuJianSJ, BuZhouID, TiaoZhuanHDID, ZhiDingHXCYZ }, context) {
      const { hospital, institution, user, now } = context
      const process = findProcess(LiuChengID)
      const step = { [decisionIds.next]: 1, [decisionIds.jump]: Number(TiaoZhuanHDID) }[BuZhouID]
      if (!process.steps[step - 1]) refuse('请选择下一步')
      const handlers = findChosenHandlers(candidatesFor(institution, process, user, step), ZhiDingHXCYZ)
      const values = valuesOf(BiaoDanSJ, process, 0)
      const photos: { FuJianSJ: string }[] = JSON.parse(FuJianSJ)
      const attachments = await Promise.all(
        photos.map(photo => hospital.storeFile(toPictureFile(photo.FuJianSJ)))
      )
      notifyHandlers(
        startWorkflow(institution, { process, initiator: user, values, attachments, step, handlers }, now),
        context
      )
    }
  }
})

/** The latest approval of an earlier step. */
const findPreviousApproval = ({ history, step }: Workflow) =>
  history.findLast(entry => entry.step && entry.step < step)

function resolveDecision(
  workflow: Workflow,
  decisionId: string,
  joinedHandlers: string,
  { institution }: Context
) {
  const { process, initiator, step } = workflow
  const previousApproval = findPreviousApproval(workflow)
  if (decisionId === decisionIds.back && previousApproval)
    return { step: previousApproval.step, handlers: [previousApproval.handler], result: '退回' }
  if (decisionId === decisionIds.reject && step) return { step: 0, handlers: [initiator], result: '不同意' }
  if (decisionId !== decisionIds.next) refuse('请选择操作')
  const handlers = findChosenHandlers(
    candidatesFor(institution, process, initiator, step + 1),
    joinedHandlers
  )
  return { step: step + 1, handlers, result: step ? '同意' : '重新提交' }
}

/** The chosen handlers, or all candidates if none was chosen. */
function findChosenHandlers(possibleHandlers: Staff[], joinedHandlers: string) {
  if (!joinedHandlers) return possibleHandlers
  return joinedHandlers
    .split('||')
    .map(
      handlerText =>
        possibleHandlers.find(one => handlerTextOf(one) === handlerText) ?? refuse('后续处理人有误')
    )
}

function notifyHandlers(workflow: Workflow, { hospital }: Context) {
  const text = `${workflow.initiator.name}的${workflow.process.name}等待您处理`
  const extra = { 新消息模块: '新审批推送', ...pushFieldsOf(workflow) }
  for (const { id } of workflow.handlers) hospital.pushes.send(id, { title: '待办审批', text, extra })
}

const toPictureFile = (dataUrl: string) =>
  new File([Buffer.from(dataUrl.replace(/^data:.*?,/, ''), 'base64')], 'photo.jpg', { type: 'image/jpeg' })

const fieldsOfStep = ({ fields }: WorkflowProcess, stepNumber: number) =>
  fields.filter(({ stepNumber: step = 0 }) => step === stepNumber)

/** A form's values for the fields of one step. Values for other fields are ignored. */
function valuesOf(formText: string, process: WorkflowProcess, stepNumber: number) {
  const sentFields: RunningFormField[] = JSON.parse(formText)
  return Object.fromEntries(
    fieldsOfStep(process, stepNumber).map(({ name, kind, isOptional }) => {
      const value = sentFields.find(({ NAME }) => NAME === name)?.Value ?? ''
      if (value === '' && !isOptional) refuse(`${name}不能为空`)
      return [name, kind === 'date' ? String(value).replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3') : value]
    })
  )
}

function toListRow(workflow: Workflow, ShuLiang: number): WorkflowListRow {
  const { id, process, initiator, values, step, history, attachments } = workflow
  return {
    LiuChengID: id,
    LiuChengMC: process.name,
    DangQianBZMC: stepNameOf(process, step),
    LaiWenBT: String(values[process.fields[0].name]),
    FaQiKS: initiator.department.name,
    FaQiRen: initiator.name,
    FaQiSJ: minuteText(history[0].time),
    DangQianHDID: taskIdOf(workflow),
    FuJianSL: attachments.length,
    ShuLiang
  }
}

const choicesTextOf = ({ choices }: ProcessField) =>
  choices?.map((text, index) => `${text}^${index + 1}`).join('/') ?? null

const toRunningField =
  ({ values, step, handlers }: Workflow, user: Staff) =>
  (field: ProcessField, position: number): RunningFormField & { XH: number } => {
    const { name, kind, maxLength = 50, isOptional, stepNumber: fieldStep = 0 } = field
    return {
      XH: position + 1,
      NAME: name,
      Value: (values[name] ?? null) as RunningFormField['Value'],
      WEIKONG: fieldStep === step && !isOptional ? 0 : 1,
      LX: kind === 'date' ? 4 : kind === 'tick' ? 2 : 1,
      SX: kind === 'signOff' ? 9 : kind === 'choice' || kind === 'tick' ? 4 : 0,
      ZDPB: fieldStep === step && handlers.includes(user) ? 0 : 1,
      CD: maxLength,
      QZFW: kind === 'choice' ? choicesTextOf(field) : null
    }
  }

const toStartField = (field: ProcessField): StartFormField => ({
  LIEMINGC: field.name,
  Value: null,
  WEIKONG: field.isOptional ? 1 : 0,
  LEIXING: field.kind === 'date' ? 4 : 1,
  SHUXING: field.choices ? 4 : 0,
  SHUXINGQF: field.kind === 'choices' ? 1 : 0,
  QUZHIFW: choicesTextOf(field),
  CHANGDU: field.maxLength ?? 50,
  ZHUJIAN: 0
})
