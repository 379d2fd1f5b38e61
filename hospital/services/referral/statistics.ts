import type { AllianceServiceVolume } from '../../../src/script/rows/allianceNews'
import { dayText } from '../../dates'
import { communityIds, profileOf } from '../../institutions'
import { defineActions } from '../../service'
import { admissions } from '../../world/admission/admissions'
import type { Order } from '../../world/alliance/orders'
import { registrationsOf } from '../../world/alliance/registrations'
import { examBookings } from '../../world/examBooking/bookings'
import { referralCases } from '../../world/referral/cases'

export default defineActions({
  'API_YiLianTGY.svc': {
    /** Counts each community's bookings, applications and referrals between two days. */
    GetZhuanZhenList({ KaiShiSJ, JieShuSJ }, { hospital: { world } }): AllianceServiceVolume[] {
      const isInRange = ({ made }: { made: Date }) => dayText(made) >= KaiShiSJ && dayText(made) <= JieShuSJ
      const counted = (recordsOf: (community: string) => { made: Date }[]) =>
        communityIds.map(id => ({
          SheQuMC: profileOf(id).name,
          RenCi: String(recordsOf(id).filter(isInRange).length)
        }))
      const about = (orders: Order[], id: string) =>
        orders.filter(({ hospital, applicant }) => hospital === id || applicant === profileOf(id).name)
      const applications = admissions(world).filter(one => !one.isReferral)
      const referrals = admissions(world).filter(one => one.isReferral)
      return [
        {
          YuYueGHList: counted(id => registrationsOf(world, id)),
          YuYueJCList: counted(id => about(examBookings(world), id)),
          YuYueZYList: counted(id => about(applications, id)),
          YuYueFYList: counted(id => [
            ...about(referrals, id),
            ...referralCases(world).filter(({ to }) => to === id)
          ])
        }
      ]
    }
  }
})
