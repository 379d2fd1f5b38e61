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
  const editor = useLineEditor(answer => {
    const answerTask = handleAnswer(answer).finally(
      () => latestAnswerTask === answerTask && (latestAnswerTask = undefined)
    )
    latestAnswerTask = answerTask
  })
  const { drugChoice, chufangJson } = editor
  /** Set while the newest answer is handled. Resolves with false if the editor must stay open. */
  let latestAnswerTask: Promise<boolean> | undefined
  let typedQuantity = ''
  /** The usage for which the doctor typed the quantity. */
  let typedQuantityUsageKey = ''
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
      typedQuantity = ''
    }
    drugChoice.value = applyAnswer(drugChoice.value, answer)
    if (answer.name === 'ShuLiang') {
      typedQuantity = answer.mess
      typedQuantityUsageKey = usageKeyOf(drugChoice.value)
    }
    return answer.name === 'YongYaoSM' || loadQuantity()
  }

  async function loadQuantity() {
    const requestedChoice = drugChoice.value
    const params = typedQuantity ? undefined : createQuantityRequest(chufangJson.ChuFangLX, requestedChoice)
    const rows =
      params && (await postList<OptionalFields<'ShuLiang'>>('GetYaoPinFYSL', params, { progress: 'modal' }))
    if (drugChoice.value !== requestedChoice) return false
    const 数量 = typedQuantity || toPlainNumber(rows?.[0]?.ShuLiang)
    const isQuantityMissing = !isValidNumber(数量)
    const isOutdated =
      isQuantityMissing || (!!typedQuantity && usageKeyOf(requestedChoice) !== typedQuantityUsageKey)
    drugChoice.value = { ...requestedChoice, isOutdated, ...(!isQuantityMissing && { 数量 }) }
    return !isQuantityMissing
  }

  async function finish() {
    if ((await latestAnswerTask) === false) return
    if (passesRules(checkSave(drugChoice.value))) editor.finish()
  }

  return { ...editor, finish }
}
