import { useService, type PostOptions } from '@/script/api'
import { asText, equals } from '@/script/serviceValue'
import type { ClinicSettings } from '@/script/rows/clinic'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'

/** The signed-in doctor's settings as loaded or saved last; empty when there are none. */
export const clinicSettings = (): ClinicSettings => storage.get('ydzj_SheZhi') || {}

export const hasDepartment = (settings = clinicSettings()) => !!asText(settings.KeShiID)

/** The hospital requires signed clinic visits. */
export const mustSign = () => session('CS_YDZJ_QIANMING') === 'true'

/** The states of a doctor, by `CaoZuoZT`, in the order in which they are offered. */
export const doctorStates = [
  { CaoZuoZT: 1, text: '在线', colour: 'fontGreen' },
  { CaoZuoZT: 2, text: '忙碌', colour: 'fontOrange' },
  { CaoZuoZT: 0, text: '离线', colour: 'fontGrey' }
]

export const doctorStateOf = ({ CaoZuoZT }: ClinicSettings) =>
  doctorStates.find(state => equals(CaoZuoZT, state.CaoZuoZT))

export const openClinicSettings = () =>
  openWindow({ page: 'html/YiDongZj/ydzj_SheZhiContainer', swipeBack: false })

/** Loads and saves the settings, and tells the open pages. After a failure the stored ones stay. */
export function useClinicSettings() {
  const page = usePage()
  const { post, postList } = useService()

  const loadSettingsRows = (options: PostOptions) =>
    postList<ClinicSettings>(
      'GetYiShengXXList',
      { YiShengID: session('ZhiGongID'), YiShengXM: session('YongHuXM') },
      options
    )

  function storeSettings(settings: ClinicSettings) {
    storage.set('ydzj_SheZhi', settings)
    page.send('updateJieZhenZT')
    return settings
  }

  return {
    async load(): Promise<ClinicSettings | undefined> {
      const rows = await loadSettingsRows({ progress: 'modal' })
      return rows && storeSettings(rows[0] ?? {})
    },

    /** Loads the settings in the background, for pages outside the clinic. An empty answer changes nothing. */
    async refresh(): Promise<void> {
      const [settings] = (await loadSettingsRows({ progress: 'none' })) ?? []
      if (settings) storeSettings(settings)
    },

    async save(settings: ClinicSettings): Promise<ClinicSettings | undefined> {
      const sentSettings = { ...settings }
      if ((await post('UpdateYiShengXX', sentSettings, { progress: 'modal' })) !== undefined)
        return storeSettings(sentSettings)
    }
  }
}
