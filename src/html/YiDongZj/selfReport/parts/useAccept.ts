import { clinicSettings } from '@/kit/clinic/clinicSettings'
import { useService } from '@/script/api'
import { getCurrentDate } from '@/script/dates'
import { oneAtATime } from '@/script/oneAtATime'
import type { Appointment } from '@/script/rows/clinic'
import { renderTimeLong } from '@/script/serverDates'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'

/** Accepts the appointment when 接诊 has been tapped in its window. `open` then gets the accepted one. */
export function useAccept(appointment: Appointment, open: (accepted: Appointment) => void): void {
  const page = usePage()
  const { postForCode } = useService()
  const field = (name: keyof Appointment) => appointment[name] ?? ''

  const accept = oneAtATime(async () => {
    const { KeShiID, KeShiMC } = clinicSettings()
    const params = {
      BingRenID: appointment.BingRenID,
      BingRenLBID: appointment.BingRenLBID,
      BingRenLBMC: appointment.BingRenLB,
      BingRenSJH: field('BingRenSJH'),
      BingRenXM: field('BingRenXM'),
      JieZhenKSID: KeShiID ?? '',
      JieZhenKSMC: KeShiMC ?? '',
      JieZhenSJ: getCurrentDate(),
      JieZhenLY: field('YuYueLY'),
      JieZhenYSID: session('ZhiGongID'),
      JieZhenYSXM: session('YongHuXM'),
      JiuZhenKH: field('JiuZhenKH'),
      NianLing: field('NianLin'),
      ShenFenZH: field('ShenFenZH'),
      WenZhenSJ: renderTimeLong(appointment.WenZhenSJ),
      XingBie: field('XingBie'),
      YouXiaoSJ: renderTimeLong(appointment.YouXiaoSJ),
      YuYueJLUID: field('YuYueJLUID'),
      YuYueKSMC: field('YuYueKSMC'),
      OpenID: field('OpenID')
    }
    const answer = await postForCode('SaveYiShengJZForBR', params, { progress: 'modal' })
    if (!answer) return
    const accepted: Appointment | '' = answer.content
    const news = { GuaHaoID: (accepted || {}).GuaHaoID ?? '', DangQianZT: '2' }
    page.send('appointmentChanged', { YuYueJLUID: appointment.YuYueJLUID, ...news })
    page.send('update_WLBRList')
    await page.inFront()
    open({ ...appointment, ...news })
  })
  page.onOwn('saveJieZhen', () => accept())
}
