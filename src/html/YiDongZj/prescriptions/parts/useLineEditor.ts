import { computed, shallowRef } from 'vue'
import { warnUnsaved } from '@/kit/form/warnUnsaved'
import { passes } from '@/kit/form/passes'
import { answerVisit, openEditor } from '@/kit/visit/openVisit'
import { asNumber, is, type Loose } from '@/script/loose'
import { M_confirm } from '@/script/messages'
import type { PrescriptionRecord } from '@/script/rows/visit'
import { usePage } from '@/shell/page'
import { isHerbal, isVoid, locksOf, parentOf, voidText, withUnit } from '../../parts/prescription'
import { doseUnits, type DrugAnswer, type DrugChoiceRecord } from './drugChoice'
import { doubtsOf, getOldChooseJson, makeYaoPin } from './drugLine'
import { onDrugAnswer } from './onDrugAnswer'

/** What the editors of drugs and of herbs share. */
export function useLineEditor(onAnswer: (answer: DrugAnswer) => void) {
  const page = usePage<{ chufangJson: PrescriptionRecord; childIndex: Loose }>()
  /** The edited line is removed from this prescription below, so that only the others remain. */
  const { chufangJson, childIndex } = page.pageParam
  const others = chufangJson.YiShengJZMXList
  const position = asNumber(childIndex)
  const isHerb = isHerbal(chufangJson)
  const parent = position === undefined || isHerb ? undefined : parentOf(others, position)
  const old = position === undefined ? undefined : others.splice(position, 1).at(0)
  const choice = shallowRef<DrugChoiceRecord>(old ? getOldChooseJson(old, parent) : {})
  const original = choice.value
  warnUnsaved('药品信息尚未保存', () => choice.value !== original)
  const line = computed(() => makeYaoPin(chufangJson, choice.value, old))
  const dose = computed(() => withUnit(choice.value.单次用量?.YiCiJL, choice.value.单次用量?.YiCiJLDW))
  const doubts = computed(() => doubtsOf({ ...line.value, MWeiZhi: choice.value.父医嘱 ? '3' : '0' }))
  const locks: [boolean, string][] = [
    ...locksOf(chufangJson),
    [!!old && isVoid(old), voidText],
    [!isHerb && is(old?.MWeiZhi, 1), '有副药，不能修改父医嘱']
  ]
  const lock = locks.find(([holds]) => holds)?.[1]
  let isSent = false

  onDrugAnswer(page, onAnswer)

  const mayChange = () => passes([...locks, [!choice.value.名称规格, '请先输入药品']])

  /** The keypad shows the value `before`, because it may cover the field. */
  const keypad = (type: string, before: string, dw: string[] | '' = '') =>
    mayChange() && page.openFrame({ page: 'ydzj_Dialog_JianPan', pageParam: { type, dw, before } })

  function send(name: 'addYaoPin' | 'deleteYaoPin') {
    if (isSent || page.closed) return
    isSent = true
    const mess = name === 'deleteYaoPin' ? { ...line.value, ZuoFeiBZ: 1 } : line.value
    answerVisit(page, 'M_changeMess', { name, mess, doType: old ? '修改' : '新增', childIndex })
  }

  return {
    chufangJson,
    choice,
    dose,
    doubts,
    isNew: !old,
    /** Why the line is read-only, if it is. */
    lock,
    mayChange,
    searchDrug: () => passes(locks) && openEditor('ydzj_M_YaoPingContainer', { chufangJson }),
    pick: (picker: string) => mayChange() && openEditor(picker, { chufangJson, mess: choice.value }),
    keypad,
    typeDose: () => keypad('DanCiYL', dose.value, doseUnits(choice.value, isHerb)),
    editNote: () => mayChange() && openEditor('ydzj_M_YongYaoSMContainer', { mess: choice.value.用药说明 }),
    finish: () => (lock ? page.closeWindow() : send('addYaoPin')),
    async remove(kind: string) {
      if ((await M_confirm(`确定要删除该${kind}吗？`)) && mayChange()) send('deleteYaoPin')
    }
  }
}
