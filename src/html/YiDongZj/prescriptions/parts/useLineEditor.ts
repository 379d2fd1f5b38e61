import { computed, shallowRef } from 'vue'
import { warnUnsaved } from '@/kit/form/warnUnsaved'
import { passesRules } from '@/kit/form/passesRules'
import { answerVisit, openVisitSubpage } from '@/kit/visit/openVisit'
import { asNumber, equals, type ServiceValue } from '@/script/serviceValue'
import { M_confirm } from '@/script/messages'
import type { PrescriptionRecord } from '@/script/rows/visit'
import { usePage } from '@/shell/page'
import { parentLineOf } from '../../parts/drugGroups'
import { isHerbal, isVoid, lockRulesOf, voidText, withUnit } from '../../parts/prescription'
import { doseUnitsOf, type DrugAnswer, type DrugChoiceRecord } from './drugChoice'
import { warningsOf, getOldChooseJson, makeYaoPin } from './drugLine'
import { onDrugAnswer } from './onDrugAnswer'

/** What the editors of drugs and of herbs share. */
export function useLineEditor(onAnswer: (answer: DrugAnswer) => void) {
  const page = usePage<{ chufangJson: PrescriptionRecord; childIndex: ServiceValue }>()
  const { chufangJson: prescription, childIndex } = page.pageParam
  const lines = prescription.YiShengJZMXList
  const lineIndex = asNumber(childIndex)
  const isHerb = isHerbal(prescription)
  const previousLine = lineIndex === undefined ? undefined : lines[lineIndex]
  const parentLine = lineIndex === undefined || isHerb ? undefined : parentLineOf(lines, lineIndex)
  /** The prescription without the edited line. */
  const chufangJson = { ...prescription, YiShengJZMXList: lines.filter((_, index) => index !== lineIndex) }
  const drugChoice = shallowRef<DrugChoiceRecord>(
    previousLine ? getOldChooseJson(previousLine, parentLine) : {}
  )
  const originalChoice = drugChoice.value
  warnUnsaved('药品信息尚未保存', () => drugChoice.value !== originalChoice)
  const line = computed(() => makeYaoPin(chufangJson, drugChoice.value, previousLine))
  const doseText = computed(() =>
    withUnit(drugChoice.value.单次用量?.YiCiJL, drugChoice.value.单次用量?.YiCiJLDW)
  )
  const warnings = computed(() => warningsOf({ ...line.value, MWeiZhi: drugChoice.value.父医嘱 ? '3' : '0' }))
  const lockRules: [boolean, string][] = [
    ...lockRulesOf(chufangJson),
    [!!previousLine && isVoid(previousLine), voidText],
    [!isHerb && equals(previousLine?.MWeiZhi, 1), '有副药，不能修改父医嘱']
  ]
  const lockReason = lockRules.find(([isLocked]) => isLocked)?.[1]
  let isSent = false

  onDrugAnswer(page, onAnswer)

  const checkEditable = () => passesRules([...lockRules, [!drugChoice.value.名称规格, '请先输入药品']])

  /** The keypad shows the value `currentValue`, because it may cover the field. */
  const openKeypad = (fieldName: string, currentValue: string, units: string[] | '' = '') =>
    checkEditable() &&
    page.openFrame({
      page: 'ydzj_Dialog_JianPan',
      pageParam: { type: fieldName, dw: units, before: currentValue }
    })

  function sendChange(name: 'addYaoPin' | 'deleteYaoPin') {
    if (isSent || page.closed) return
    isSent = true
    const mess = name === 'deleteYaoPin' ? { ...line.value, ZuoFeiBZ: 1 } : line.value
    answerVisit(page, 'M_changeMess', { name, mess, doType: previousLine ? '修改' : '新增', childIndex })
  }

  return {
    chufangJson,
    drugChoice,
    doseText,
    warnings,
    isNew: !previousLine,
    /** Why the line is read-only, if it is. */
    lockReason,
    checkEditable,
    searchDrug: () => passesRules(lockRules) && openVisitSubpage('ydzj_M_YaoPingContainer', { chufangJson }),
    openPicker: (pickerName: string) =>
      checkEditable() && openVisitSubpage(pickerName, { chufangJson, mess: drugChoice.value }),
    openKeypad,
    openDoseKeypad: () => openKeypad('DanCiYL', doseText.value, doseUnitsOf(drugChoice.value, isHerb)),
    editInstructions: () =>
      checkEditable() && openVisitSubpage('ydzj_M_YongYaoSMContainer', { mess: drugChoice.value.用药说明 }),
    finish: () => (lockReason ? page.closeWindow() : sendChange('addYaoPin')),
    async remove(kindName: string) {
      if ((await M_confirm(`确定要删除该${kindName}吗？`)) && checkEditable()) sendChange('deleteYaoPin')
    }
  }
}
