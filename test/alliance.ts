import { page as screen } from 'vitest/browser'
import { startLists } from './lists'
import { shows, tap } from './screen'

export { isOnTop, row, shows, tab, tap } from './screen'

/** A text names a button whole. */
export const button = (name: string | RegExp) => screen.getByRole('button', { name, exact: true }).last()
export const fill = (placeholder: string, text: string) =>
  screen.getByPlaceholder(placeholder).last().fill(text)

/** Waits for a notice and dismisses it. */
export async function isTold(text: string) {
  await shows(text)
  await screen.getByRole('alertdialog').getByRole('button').click()
}

/** An app for tests of what the institutions of the alliance ask of each other. */
export async function startAlliance() {
  const app = await startLists()
  return {
    ...app,
    /** The pages of the test before go first: one that asks in the middle of a sign-in has no token. */
    signIn(phone?: string) {
      app.open('empty')
      return app.signIn(phone)
    },
    timesAsked: async (action: string) => (await app.hospital.calls(action)).length,
    /** Opens a module that books, and takes a patient of the registry and, where it is asked, the hospital. */
    async begin(title: '预约挂号' | '预约检查' | '住院申请', hospital?: string, position = 0) {
      app.open('html/DrUnion/NewBR/MyPatientListContainer', { title })
      await screen.getByRole('button', { name: /岁\)/ }).nth(position).click()
      if (hospital) await tap(hospital)
    }
  }
}
