import { ref, shallowRef, watch } from 'vue'
import { useList } from '@/kit/list/useList'
import { useService } from '@/script/api'
import { dateToStr, getAddedDate, getCurrentDate } from '@/script/dates'
import { latest } from '@/script/latest'
import type { Progress } from '@/script/request'
import type { DoctorProfileRecord, WorkloadRow } from '@/script/rows/me'
import { session } from '@/script/session'
import { fetchOwnPicture } from '@/script/start/ownPicture'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { consultations } from './consultations'
import { cardOf, keepCard, noWorkload, storedCard, workloadOf, type ProfileCard } from './profileCard'

/** What the sign-in has told fills a card of the right size: nothing moves when the rest comes. */
const firstCard = () =>
  cardOf({
    XingMing: session('YongHuXM'),
    ZhiWu: session('ZhiWu'),
    ZhiCheng: session('ZhiCheng'),
    ShouJiHao: session('ShouJiHao'),
    ZhiGongLB: session('ZhiGongLB')
  })

/** Who is signed in: what the hospital knows, and the card drawn of it. */
export function useProfile() {
  const page = usePage()
  const { postList } = useService()
  const card = ref(cardOf({}))
  /** The stored card until the hospital has answered. */
  const record = shallowRef<Partial<DoctorProfileRecord>>({})

  /** Nothing is known, and the hospital has not told. */
  const isMissing = ref(false)

  const request = (progress: Progress) =>
    postList<DoctorProfileRecord>('GetYongHuGRXX', { ZhiGongGH: session('ZhiGongID') }, { progress })
  const ask = latest(() => request('none'))

  /** What comes late for the former person must not be kept as the new one's. */
  let askedFor = ''
  const isCurrent = () => askedFor === session('OpenID')

  async function load() {
    askedFor = session('OpenID')
    const known = storedCard()
    card.value = known ?? firstCard()
    record.value = known ?? {}
    const [row] = (await ask()) ?? []
    isMissing.value = !row && !known
    if (isMissing.value) card.value = cardOf({})
    if (!row || !isCurrent()) return
    record.value = row
    card.value = cardOf(row, session('YongHuTX'))
    keepCard(card.value)
    if (row.TouXiang) addPicture(card.value, row.TouXiang)
    workload.reload()
  }

  /** Adds what has come for a card, unless another one is shown by now. */
  function add(shown: ProfileCard, change: Partial<ProfileCard>) {
    if (shown === card.value && isCurrent()) keepCard(Object.assign(shown, change))
  }
  function addPicture(shown: ProfileCard, address: string) {
    storage.set('用户头像服务器地址', address)
    fetchOwnPicture(TouXiangDZ => add(shown, { TouXiangDZ }))
  }
  const workload = useList<WorkloadRow, ProfileCard>(
    'GetYongHuGZL',
    () =>
      card.value.gzl && record.value.GongHao
        ? {
            ZhiGongGH: record.value.GongHao,
            KaiShiSJ: dateToStr(new Date(), 'yyyyMM01'),
            JieShuSJ: getAddedDate(1).replaceAll('-', '')
          }
        : null,
    { progress: 'none', about: () => card.value }
  )
  workload.renewsDaily()
  // The new month may have no figures yet: the last one's are not its own.
  watch(
    () => getCurrentDate().slice(0, 7),
    () => add(card.value, noWorkload)
  )
  watch(workload.rows, rows => rows?.[0] && add(workload.about.value!, workloadOf(rows[0])))

  page.on('changeTXImg', ({ pic }) => add(card.value, { TouXiangDZ: pic }))
  page.on('refreshDoctorInfo', ({ yongHuGRXX: { YiShengJJ, YiShengSC } }) => {
    Object.assign(record.value, { YiShengJJ, YiShengSC })
    add(card.value, { YiShengJJ, YiShengSC })
  })
  for (const { event, field, flag } of consultations)
    page.on(event, saved => Object.assign(record.value, { [field]: saved[flag] }))
  page.on('Relogin', load)
  // After a failure, as soon as the user looks again.
  page.onShown(() => record.value.GongHao || load())
  load()

  /** For an editor: the clinic's settings, also at another device, change the same texts. */
  const renewed = async () => (await request('modal'))?.[0]

  return { card, record, isMissing, load, renewed }
}
