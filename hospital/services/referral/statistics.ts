import type { AllianceServiceVolume } from '../../../src/script/rows/allianceNews'
import { dayText } from '../../dates'
import { communityIds, institutionProfileOf } from '../../institutions'
import { defineActions } from '../../service'
import { bedApplicationsOf } from '../../world/admission/bedApplications'
import type { AllianceOrder } from '../../world/alliance/orders'
import { registrationsOf } from '../../world/alliance/registrations'
import { examBookingsOf } from '../../world/examBooking/bookings'
import { referralCasesOf } from '../../world/referral/cases'

export default defineActions({
  'API_YiLianTGY.svc': {
    /** Counts each community's bookings, applications and referrals between two days. */
    GetZhuanZhenList({ KaiShiSJ, JieShuSJ }, { hospital: { world } }): AllianceServiceVolume[] {
      const isInRange = ({ createdAt }: { createdAt: Date }) =>
        dayText(createdAt) >= KaiShiSJ && dayText(createdAt) <= JieShuSJ
      const countByCommunity = (recordsOf: (communityId: string) => { createdAt: Date }[]) =>
        communityIds.map(id => ({
          SheQuMC: institutionProfileOf(id).name,
          RenCi: String(recordsOf(id).filter(isInRange).length)
        }))
      const ordersOfCommunity = (orders: AllianceOrder[], communityId: string) =>
        orders.filter(
          ({ receiverId, applyingInstitutionName }) =>
            receiverId === communityId || applyingInstitutionName === institutionProfileOf(communityId).name
        )
      const applications = bedApplicationsOf(world).filter(one => !one.isReferral)
      const referrals = bedApplicationsOf(world).filter(one => one.isReferral)
      return [
        {
          YuYueGHList: countByCommunity(id => registrationsOf(world, id)),
          YuYueJCList: countByCommunity(id => ordersOfCommunity(examBookingsOf(world), id)),
          YuYueZYList: countByCommunity(id => ordersOfCommunity(applications, id)),
          YuYueFYList: countByCommunity(id => [
            ...ordersOfCommunity(referrals, id),
            ...referralCasesOf(world).filter(({ receiverId }) => receiverId === id)
          ])
        }
      ]
    }
  }
})
