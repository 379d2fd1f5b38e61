import { clinicSettings } from '@/kit/clinic/clinicSettings'
import { useService } from '@/script/api'
import { getCurrentDate } from '@/script/dates'
import { oneAtATime } from '@/script/oneAtATime'
import type { Appointment } from '@/script/rows/clinic'
import { renderTimeLong } from '@/script/serverDates'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'

/** Accepts the appointment when 接诊 has been tapped in its window. `onAccept` then gets the accepted one. */
export function useAccept(
  appointment: Appointment,
  onAccept: (acceptedAppointment: Appointment) => void
): void {
  const page = usePage()
  const { postForCode } = useService()
  const fieldOrEmpty = (name: keyof Appointment) => appointment[name] ?? ''

  const acceptAppointment = oneAtATime(async () => {
    const { KeShiID, KeShiMC } = clinicSettings()
    const params = {
      BingRenID: appointment.BingRenID,
      BingRenLBID: appointment.BingRenLBID,
      BingRenLBMC: appointment.BingRenLB,
      BingRenSJH: fieldOrEmpty('BingRenSJH'),
      BingRenXM: fieldOrEmpty('BingRenXM'),
      JieZhenKSID: KeShiID ?? '',
      JieZhenKSMC: KeShiMC ?? '',
      JieZhenSJ: getCurrentDate(),
      JieZhenLY: fieldOrEmpty('YuYueLY'),
      JieZhenYSID: session('ZhiGongID'),
      JieZhenYSXM: session('YongHuXM'),
      JiuZhenKH: fieldOrEmpty('JiuZhenKH'),
      NianLing: fieldOrEmpty('NianLin'),
      ShenFenZH: fieldOrEmpty('ShenFenZH'),
      WenZhenSJ: renderTimeLong(appointment.WenZhenSJ),
      XingBie: fieldOrEmpty('XingBie'),
      YouXiaoSJ: renderTimeLong(appointment.YouXiaoSJ),
      YuYueJLUID: fieldOrEmpty('YuYueJLUID'),
      YuYueKSMC: fieldOrEmpty('YuYueKSMC'),
      OpenID: fieldOrEmpty('OpenID')
    }
    const answer = await postForCode('SaveYiShengJZForBR', params, { progress: 'modal' })
    if (!answer) return
    const acceptedAppointment: Appointment | '' = answer.content
    const newState = { GuaHaoID: (acceptedAppointment || {}).GuaHaoID ?? '', DangQianZT: '2' }
    page.send('appointmentChanged', { YuYueJLUID: appointment.YuYueJLUID, ...newState })
    page.send('update_WLBRList')
    await page.untilInFront()
    onAccept({ ...appointment, ...newState })
  })
  page.onSameWindow('saveJieZhen', () => acceptAppointment())
}
