import { send } from '@/shell/events'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { accounts, startApp } from './app'

export const twoCampuses = '13800000009'
export const cardiology = { KeShiID: '10010101', KeShiMC: '心血管内科' }
export const rehabilitation = { KeShiID: '10060101', KeShiMC: '康复医学科' }

const textOf = (element: Element) => element.textContent.replace(/\s/g, '')
/** The texts of a list's rows; the choices of a filter are none. */
export const rows = () => [...document.querySelectorAll('[role=listitem]:not(:has(.choice))')].map(textOf)
export const countLine = () => document.querySelector('.count-line')?.textContent
export const chooseDays = (startTime: string, endTime: string) => send('changeTime', { startTime, endTime })

/** An app for tests of patient lists. */
export async function startLists() {
  const app = await startApp()
  return {
    ...app,
    /** On a phone that remembers nothing, with the departments that the start would have kept. */
    async signIn(phone = accounts.wardDoctor, departments = [cardiology, rehabilitation]) {
      storage.keys().forEach(storage.remove)
      await app.signIn(phone)
      preferences.set('UserDeptList', JSON.stringify(departments))
    },
    /** The next call fails with a toast, which takes no taps. */
    cutOff: (action: string) => app.hospital.fail(action, { status: 500 })
  }
}
