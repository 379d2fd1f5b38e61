import { sendEvent } from '@/shell/events'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { accounts, startApp } from './app'

export const twoCampusDoctor = '13800000009'
export const cardiology = { KeShiID: '10010101', KeShiMC: '心血管内科' }
export const rehabilitation = { KeShiID: '10060101', KeShiMC: '康复医学科' }

const textOf = (element: Element) => element.textContent.replace(/\s/g, '')
/** The texts of a list's rows, without the choices of a filter. */
export const rows = () => [...document.querySelectorAll('[role=listitem]:not(:has(.choice))')].map(textOf)
export const countLine = () => document.querySelector('.count-line')?.textContent
export const chooseDays = (startTime: string, endTime: string) =>
  sendEvent('changeTime', { startTime, endTime })

export async function startLists() {
  const app = await startApp()
  return {
    ...app,
    /** Signs in on an empty phone, with the departments that the app's start would have stored. */
    async signIn(phone = accounts.wardDoctor, departments = [cardiology, rehabilitation]) {
      storage.keys().forEach(storage.remove)
      await app.signIn(phone)
      preferences.set('UserDeptList', JSON.stringify(departments))
    },
    /** Lets the next call fail. The app reports that by a toast, which needs no tap. */
    failNext: (action: string) => app.hospital.fail(action, { status: 500 })
  }
}
