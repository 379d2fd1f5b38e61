import { page as screen } from 'vitest/browser'
import { accounts } from './app'
import { startLists } from './lists'
import { skipTapGuards, tap } from './screen'

/** The pages that every booking begins with, for `loadAhead`. */
export const patientChoice = [
  'NewBR/MyPatientListContainer',
  'NewBR/NewMyPatientFilter_frm',
  'NewBR/NewMyPatientList_frm',
  'NewGY/YiYuanXZ'
]

/** An app for tests of what the institutions of the alliance ask of each other. */
export async function startAlliance() {
  const app = await startLists()
  skipTapGuards()
  // The first request starts the hospital, the first page fetches the icons: neither on the time of a test.
  await Promise.all([app.hospital.signIn(accounts.communityDoctor), import('@/kit/moreIcons')])
  return {
    ...app,
    timesAsked: async (action: string) => (await app.hospital.calls(action)).length,
    /** Opens a module that books, and takes a patient of the registry and, where it is asked, the hospital. */
    async begin(title: '预约挂号' | '预约检查' | '住院申请', hospital?: string, position = 0) {
      app.open('html/DrUnion/NewBR/MyPatientListContainer', { title })
      await screen.getByRole('button', { name: /岁\)/ }).nth(position).click()
      if (hospital) await tap(hospital)
    }
  }
}
