import { ref, shallowRef, watch } from 'vue'
import { useList } from '@/kit/list/useList'
import { useService } from '@/script/api'
import { dateToStr, getAddedDate, getCurrentDate } from '@/script/dates'
import { latestOnly } from '@/script/latestOnly'
import type { ProgressMode } from '@/script/request'
import type { DoctorProfileRecord, WorkloadRow } from '@/script/rows/me'
import { session } from '@/script/session'
import { fetchUserPicture } from '@/script/start/userPicture'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { doctorOffers } from './doctorOffers'
import {
  cardOf,
  storeCard,
  unknownWorkload,
  readStoredCard,
  workloadOf,
  type ProfileCard
} from './profileCard'

/** A card with the data of the sign-in. It has its final size, so that nothing moves when the profile has loaded. */
const createInitialCard = () =>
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
  const isProfileMissing = ref(false)

  const requestProfile = (progress: ProgressMode) =>
    postList<DoctorProfileRecord>('GetYongHuGRXX', { ZhiGongGH: session('ZhiGongID') }, { progress })
  const requestLatestProfile = latestOnly(() => requestProfile('none'))

  /** Whose profile was requested. A late answer for the former user must not be stored as the new user's. */
  let profilePhoneNumber = ''
  const isSameUser = () => profilePhoneNumber === session('OpenID')

  async function loadProfile() {
    profilePhoneNumber = session('OpenID')
    const phoneCard = readStoredCard()
    card.value = phoneCard ?? createInitialCard()
    record.value = phoneCard ?? {}
    const [row] = (await requestLatestProfile()) ?? []
    isProfileMissing.value = !row && !phoneCard
    if (isProfileMissing.value) card.value = cardOf({})
    if (!row || !isSameUser()) return
    record.value = row
    card.value = cardOf(row, session('YongHuTX'))
    storeCard(card.value)
    if (row.TouXiang) addPicture(card.value, row.TouXiang)
    workloadList.reload()
  }

  /** Adds loaded data to a card, unless another card has replaced it. */
  function updateCard(shownCard: ProfileCard, changes: Partial<ProfileCard>) {
    if (shownCard === card.value && isSameUser()) storeCard(Object.assign(shownCard, changes))
  }
  function addPicture(shownCard: ProfileCard, address: string) {
    storage.set('用户头像服务器地址', address)
    fetchUserPicture(TouXiangDZ => updateCard(shownCard, { TouXiangDZ }))
  }
  const workloadList = useList<WorkloadRow, ProfileCard>(
    'GetYongHuGZL',
    () =>
      card.value.gzl && record.value.GongHao
        ? {
            ZhiGongGH: record.value.GongHao,
            KaiShiSJ: dateToStr(new Date(), 'yyyyMM01'),
            JieShuSJ: getAddedDate(1).replaceAll('-', '')
          }
        : null,
    { progress: 'none', getRequestInfo: () => card.value }
  )
  workloadList.reloadDaily()
  // Clears last month's figures, because the new month may have none yet.
  watch(
    () => getCurrentDate().slice(0, 7),
    () => updateCard(card.value, unknownWorkload)
  )
  watch(
    workloadList.rows,
    rows => rows?.[0] && updateCard(workloadList.requestInfo.value!, workloadOf(rows[0]))
  )

  page.on('changeTXImg', ({ pic }) => updateCard(card.value, { TouXiangDZ: pic }))
  page.on('refreshDoctorInfo', ({ yongHuGRXX: { YiShengJJ, YiShengSC } }) => {
    Object.assign(record.value, { YiShengJJ, YiShengSC })
    updateCard(card.value, { YiShengJJ, YiShengSC })
  })
  for (const { event: eventName, field, saveField } of doctorOffers)
    page.on(eventName, change => Object.assign(record.value, { [field]: change[saveField] }))
  page.on('Relogin', loadProfile)
  // After a failure, loads again when the page comes back into sight.
  page.onShown(() => record.value.GongHao || loadProfile())
  loadProfile()

  /** Reloads the profile for its editor, because the clinic's settings, also on another device, change it too. */
  const loadLatestRecord = async () => (await requestProfile('modal'))?.[0]

  return { card, record, isProfileMissing, loadProfile, loadLatestRecord }
}
