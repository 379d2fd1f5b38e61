import { page as screen } from 'vitest/browser'
import { startLists } from './lists'
import { tap } from './screen'

/** For tests of bookings and referrals between the hospitals of an alliance. */
export async function startAlliance() {
  const app = await startLists()
  return {
    ...app,
    timesAsked: async (action: string) => (await app.hospital.calls(action)).length,
    /** Opens a booking module and chooses a patient of the registry and, if the module asks for one, a hospital. */
    async begin(title: '预约挂号' | '预约检查' | '住院申请', hospital?: string, position = 0) {
      app.open('html/DrUnion/NewBR/MyPatientListContainer', { title })
      await screen.getByRole('button', { name: /岁\)/ }).nth(position).click()
      if (hospital) await tap(hospital)
    }
  }
}
