import { setPatient } from '@/kit/patientContext'
import { appService } from '@/script/api'
import type { WardPatient } from '@/script/rows/ward'
import { startApp } from './app'

export async function startRecord() {
  const app = await startApp()
  return {
    ...app,
    /** Signs in as a hospital's ward doctor and returns the ward's patients. The first one is the current one. */
    async enterWard(code = '0020') {
      // A record that stayed open would make its own patient the current one again.
      app.open('empty')
      await app.signIn(code === '0020' ? '13811111111' : `1380000${code}`)
      const [{ KeShiID }] = (await appService.post('GetYongHuKS'))!
      const ward = await appService.post<WardPatient[]>('GetZhuYuanBRList', { ChaXunLX: 1, KeShiID })
      setPatient(ward![0])
      return ward as [WardPatient, WardPatient]
    }
  }
}
