import { passesRules } from '@/kit/form/passesRules'
import { useService } from '@/script/api'
import { equals, type ServiceValue } from '@/script/serviceValue'
import { M_confirm } from '@/script/messages'
import type { OptionalFields } from '@/script/rows/visit'
import { usePage } from '@/shell/page'
import { isValidNumber, toPlainNumber } from '../../parts/prescription'
import { applyAnswer, usageKeyOf, checkSave, createQuantityRequest, type DrugAnswer } from './drugChoice'
import { useLineEditor } from './useLineEditor'

/** The editor of a western or patent drug, whose quantity the service works out unless the doctor has typed one. */
export function useDrugEditor() {
  const page = usePage()
  const { postList, postSave } = useService()
  /** The quantity that the doctor has typed, and the usage that it was meant for. */
  let typedQuantity: { text: string; usageKey: string } | undefined
  /** Set while the newest answer is handled. False if the drug can't be replaced, or the usage has no quantity yet. */
  let pendingAnswer: Promise<boolean> | undefined
  const editor = useLineEditor(answer => {
    const answerTask = handleAnswer(answer).finally(() => {
      if (pendingAnswer === answerTask) pendingAnswer = undefined
    })
    pendingAnswer = answerTask
  })
  const { drugChoice, chufangJson } = editor
  const originalDrug = drugChoice.value.名称规格

  /** A drug can be replaced only after its application for an antibiotic has been withdrawn. */
  async function withdrawApplication(ShenQingID: ServiceValue) {
    if (!(await postSave('DeleteKangJunYWSQ', { ShenQingID }, { isFormStep: true }))) return false
    if (equals(ShenQingID, originalDrug?.ShenQingID)) page.onBack(askToLeave)
    return true
  }

  async function askToLeave() {
    const text = `${originalDrug?.YaoPinMC}的抗菌药物申请已撤回，返回后该药品仍留在处方中。确定返回吗？`
    if (await M_confirm(text)) page.closeWindow()
  }

  async function handleAnswer(answer: DrugAnswer) {
    if (answer.name === 'yaopingName') {
      const applicationId = drugChoice.value.名称规格?.ShenQingID
      if (!equals(applicationId, '', answer.mess.ShenQingID) && !(await withdrawApplication(applicationId)))
        return false
      typedQuantity = undefined
    }
    drugChoice.value = applyAnswer(drugChoice.value, answer)
    if (answer.name === 'ShuLiang')
      typedQuantity = answer.mess ? { text: answer.mess, usageKey: usageKeyOf(drugChoice.value) } : undefined
    return answer.name === 'YongYaoSM' || loadQuantity()
  }

  async function loadQuantity() {
    const requestedChoice = drugChoice.value
    const params = typedQuantity ? undefined : createQuantityRequest(chufangJson.ChuFangLX, requestedChoice)
    const rows =
      params && (await postList<OptionalFields<'ShuLiang'>>('GetYaoPinFYSL', params, { progress: 'modal' }))
    if (drugChoice.value !== requestedChoice) return false
    const 数量 = typedQuantity?.text ?? toPlainNumber(rows?.[0]?.ShuLiang)
    const isQuantityMissing = !isValidNumber(数量)
    const isForOtherUsage = !!typedQuantity && typedQuantity.usageKey !== usageKeyOf(requestedChoice)
    const isOutdated = isQuantityMissing || isForOtherUsage
    drugChoice.value = { ...requestedChoice, isOutdated, ...(!isQuantityMissing && { 数量 }) }
    return !isQuantityMissing
  }

  async function finish() {
    // The doctor must first see what has failed. A second tap goes on.
    if ((await pendingAnswer) === false) return
    if (passesRules(checkSave(drugChoice.value))) editor.finish()
  }

  return { ...editor, finish }
}
