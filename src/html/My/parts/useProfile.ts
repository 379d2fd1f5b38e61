import { ref, shallowRef, watch } from 'vue'
import { useList } from '@/kit/list/useList'
import { useService } from '@/script/api'
import { dateToStr, getAddedDate, getCurrentDate } from '@/script/dates'
import { latest } from '@/script/latest'
import type { ProgressMode } from '@/script/request'
import type { DoctorProfileRecord, WorkloadRow } from '@/script/rows/me'
import { session } from '@/script/session'
import { fetchOwnPicture } from '@/script/start/ownPicture'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { consultations } from './consultations'
import { cardOf, keepCard, noWorkload, storedCard, workloadOf, type ProfileCard } from './profileCard'

/** A card with the data of the sign-in. It has its final size, so that nothing moves when the profile has loaded. */
const firstCard = () =>
  cardOf({
    XingMing: session('YongHuXM'),
    ZhiWu: session('ZhiWu'),
    ZhiCheng: session('ZhiCheng'),
    ShouJiHao: session('ShouJiHao'),
    ZhiGongLB: session('ZhiGongLB')
  })

/** The signed-in user's profile, and the card that shows it. */
export function useProfile() {
  const page = usePage()
  const { postList } = useService()
  const card = ref(cardOf({}))
  /** The profile, or the stored card while the profile loads. */
  const record = shallowRef<Partial<DoctorProfileRecord>>({})

  /** No profile is stored, and loading it has failed. */
  const isMissing = ref(false)

  const request = (progress: ProgressMode) =>
    postList<DoctorProfileRecord>('GetYongHuGRXX', { ZhiGongGH: session('ZhiGongID') }, { progress })
  const ask = latest(() => request('none'))

  /** Whose profile was requested. A late answer for the former user must not be stored as the new user's. */
  let requestedFor = ''
  const isCurrent = () => requestedFor === session('OpenID')

  async function load() {
    requestedFor = session('OpenID')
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

  /** Adds loaded data to a card, unless another card has replaced it. */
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
  workload.reloadDaily()
  // Clears last month's figures, because the new month may have none yet.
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
  // After a failure, loads again when the page comes back into sight.
  page.onShown(() => record.value.GongHao || load())
  load()

  /** Reloads the profile for its editor, because the clinic's settings, also on another device, change it too. */
  const renewed = async () => (await request('modal'))?.[0]

  return { card, record, isMissing, load, renewed }
}
