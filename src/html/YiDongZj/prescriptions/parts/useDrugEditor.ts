import { passes } from '@/kit/form/passes'
import { useService } from '@/script/api'
import { is, type Loose } from '@/script/loose'
import { M_confirm } from '@/script/messages'
import type { Fields } from '@/script/rows/visit'
import { usePage } from '@/shell/page'
import { isDecimal, plain } from '../../parts/prescription'
import { answered, checkedUsage, checkSave, quantityRequest, type DrugAnswer } from './drugChoice'
import { useLineEditor } from './useLineEditor'

/** The editor of a western or patent drug, whose quantity the service works out unless the doctor has typed one. */
export function useDrugEditor() {
  const page = usePage()
  const { postList, postSave } = useService()
  const editor = useLineEditor(answer => {
    const handling = handleAnswer(answer).finally(() => running === handling && (running = undefined))
    running = handling
  })
  const { choice, chufangJson } = editor
  /** Set while the newest answer is handled. Resolves with false if the editor must stay open. */
  let running: Promise<boolean> | undefined
  let typedQuantity = ''
  /** The usage for which the doctor typed the quantity. */
  let typedForUsage = ''
  const originalDrug = choice.value.名称规格

  /** A drug can be replaced only after its application for an antibiotic has been withdrawn. */
  async function withdraw(ShenQingID: Loose) {
    if (!(await postSave('DeleteKangJunYWSQ', { ShenQingID }, { isFormStep: true }))) return false
    if (is(ShenQingID, originalDrug?.ShenQingID)) page.onBack(askToLeave)
    return true
  }

  async function askToLeave() {
    const text = `${originalDrug?.YaoPinMC}的抗菌药物申请已撤回，返回后该药品仍留在处方中。确定返回吗？`
    if (await M_confirm(text)) page.closeWindow()
  }

  async function handleAnswer(answer: DrugAnswer) {
    if (answer.name === 'yaopingName') {
      const application = choice.value.名称规格?.ShenQingID
      if (!is(application, '', answer.mess.ShenQingID) && !(await withdraw(application))) return false
      typedQuantity = ''
    }
    choice.value = answered(choice.value, answer)
    if (answer.name === 'ShuLiang') {
      typedQuantity = answer.mess
      typedForUsage = checkedUsage(choice.value)
    }
    return answer.name === 'YongYaoSM' || askQuantity()
  }

  async function askQuantity() {
    const asked = choice.value
    const params = typedQuantity ? undefined : quantityRequest(chufangJson.ChuFangLX, asked)
    const rows =
      params && (await postList<Fields<'ShuLiang'>>('GetYaoPinFYSL', params, { progress: 'modal' }))
    if (choice.value !== asked) return false
    const 数量 = typedQuantity || plain(rows?.[0]?.ShuLiang)
    const isMissing = !isDecimal(数量)
    const isOutdated = isMissing || (!!typedQuantity && checkedUsage(asked) !== typedForUsage)
    choice.value = { ...asked, isOutdated, ...(!isMissing && { 数量 }) }
    return !isMissing
  }

  async function finish() {
    if ((await running) === false) return
    if (passes(checkSave(choice.value))) editor.finish()
  }

  return { ...editor, finish }
}
