import { subjectOf } from '@/kit/clinic/appointment'
import { clinicSettings, mustSign } from '@/kit/clinic/clinicSettings'
import { passes } from '@/kit/form/passes'
import { useRepricing } from '@/kit/orders/exams/usePricing'
import { examOrderOf } from '@/kit/orders/record'
import { mayAct } from '@/kit/visit/mayAct'
import type { VisitParams } from '@/kit/visit/openVisit'
import { sectionNames, writeSection, type Section } from '@/kit/visit/visitSections'
import { useService } from '@/script/api'
import { asText } from '@/script/loose'
import { M_alert, M_confirm, M_toast } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import type { OrdersSectionRecord } from '@/script/rows/ordering'
import type { Proposal, SaveForm } from '@/script/rows/visit'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'
import { useDrugCheck } from '../../prescriptions/parts/useDrugCheck'
import { bundleOf, finishRules, patentDrugIds, sendable, unseenOrders } from './record'
import { useSigning } from './useSigning'
import type { VisitRecord } from './useVisitRecord'
import { alertChanges } from './words'

/** Visits being saved, by sign-in and appointment. One may be left and opened again during its save. */
const savingVisits = new Set<string>()

/** Finishes a visit (完成就诊): draft, checks, exam fees, the syndromes of patent medicines, signature, save. */
export function useFinish({ appointment, unseen, refresh, read, saveDraft, setSent, leave }: VisitRecord) {
  const page = usePage<VisitParams>()
  const { postList, postSave } = useService()
  const sign = useSigning()
  const reprice = useRepricing()
  const { checkLines } = useDrugCheck()
  const visitKey = session('Token') + asText(subjectOf(appointment))

  const show = (name: Section) => page.send('ydzj_MessMain_changeF', { index: sectionNames.indexOf(name) })

  async function check() {
    if (!mayAct(appointment, '不能进行此操作')) return
    if (savingVisits.has(visitKey)) return M_toast('本次就诊正在保存，请稍候')
    saveDraft()
    const record = read()
    const rules = finishRules(record)
    if (!passes(rules)) return show(rules[0][0] ? 'A' : 'M')
    const section = unseenOrders(record, unseen)
    if (section) {
      M_toast('请核对后再完成就诊')
      show(section)
      // Further taps are ignored for a second: after a double tap nobody would have read the section.
      return new Promise<void>(resolve => page.after(1000, resolve))
    }
    if (!(await checkLines()) || !(await isPriced(record.E))) return
    const YaoPinID = patentDrugIds(record)
    const mess = YaoPinID
      ? await postList<Proposal>('GetYaoPinBZList', { YaoPinID }, { progress: 'modal' })
      : []
    if (!mess) return
    if (mess.length) return page.openFrame({ page: 'ydzj_DialogBingZhengChoose', pageParam: { mess } })
    // A stray tap is likely, because the editors have their own button at the same place.
    const isConfirmed = await M_confirm(`确定完成${asText(appointment.BingRenXM)}的就诊吗？`)
    if (isConfirmed && !page.closed) await saveWhole()
  }

  async function isPriced(orders: OrdersSectionRecord) {
    const exams = examOrderOf(orders)
    if (!exams?.isOutdated) return true
    const JianChaD = await reprice(exams)
    if (!JianChaD) return false
    writeSection('E', { ...orders, JianChaD })
    page.send('ydzj_E_refresh')
    return true
  }

  function saveForm(): SaveForm {
    const record = read()
    const settings = clinicSettings()
    return {
      MenZhenLB: '0',
      ChuFuZBZ: '0',
      JiuZhenID: page.pageParam.First ? '' : asText(record.S.JieZhenUID),
      YiDongQMToken: '',
      YiDongQMJMToken: '',
      ShenFenZH: session('ShenFenZH'),
      JiuZhenKSID: asText(settings.KeShiID),
      JiuZhenKS: asText(settings.KeShiMC),
      ...bundleOf(appointment, sendable(record))
    }
  }

  let hasFailed = false
  page.onOwn('unclearSave', () => {
    // The failed finish may have succeeded after all. Later events of this kind are about other saves.
    if (hasFailed) setSent(true)
    hasFailed = false
  })

  async function send(form: SaveForm) {
    savingVisits.add(visitKey)
    setSent(true)
    const answer = await postSave('UpdateZhenJian', form)
    savingVisits.delete(visitKey)
    hasFailed = !answer
    if (hasFailed) setSent(false)
    return answer
  }

  /** Whether the doctor has seen all that is new at the hospital. If not, shows what to check, orders first. */
  async function isCurrent() {
    const news = await refresh()
    const section = news && (unseenOrders(read(), unseen) ?? news.at(-1)?.name)
    if (!section) return !!news
    if (news.length) alertChanges(news)
    else M_toast('请核对后再完成就诊')
    show(section)
    return false
  }

  async function save() {
    if (!(await isCurrent())) return
    const form = mustSign() ? await sign(saveForm()) : saveForm()
    if (!form || !(await send(form))) return
    run.end()
    M_alert('完成接诊成功')
    const { YuYueJLUID, GuaHaoID } = appointment
    // Without a registration number, as after some answers to 接诊, the queue keeps the one it has.
    page.send('appointmentChanged', { YuYueJLUID, ...(GuaHaoID && { GuaHaoID }), DangQianZT: '4' })
    page.send('update_WLBRList')
    leave()
  }

  /** Asks before the user leaves a visit that is being saved, even between its signature and its save. */
  const saveWhole = () => save().finally(page.holdForSave())

  const run = oneAtATime((step: () => Promise<void>) => step())
  return { finish: () => run(check), goOn: () => run(saveWhole), checkLines }
}
