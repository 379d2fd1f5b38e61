import type { RegistrationReviewRecord } from '../../src/script/rows/registration'
import { serverDate } from '../dates'
import { communityIds, defaultHospitalId, institutionProfileOf } from '../institutions'
import { defineActions, refuse } from '../service'
import {
  accountApplicationsOf,
  certificateNumberOf,
  openAccount,
  grantableRoles,
  type AccountApplication
} from '../world/applications'
import type { Institution } from '../world/institution'

const PAGE_SIZE = 10

export default defineActions({
  'API_YongHuGL.svc': {
    /** The hospital that leads the alliance reviews applicants from community clinics. */
    YongHuZC(params, { hospital, now }) {
      const {
        ZhiGongGH: staffNumber,
        ZhiGongXM: name,
        ShouJiHao: phone,
        YanZhengMa,
        ZhiYeBH,
        XuanZeYYID
      } = params
      const applicantCommunityId = communityIds.includes(XuanZeYYID) ? XuanZeYYID : ''
      const institution = hospital.world.institution(applicantCommunityId ? defaultHospitalId : XuanZeYYID)
      if (!YanZhengMa || hospital.smsCodes.get(phone) !== YanZhengMa) return refuse('验证码错误或已失效')
      if (!/^[\da-z-]+$/i.test(staffNumber)) return refuse('工号格式不正确')
      const isSamePerson = (person: { staffNumber: string; phone: string }) =>
        person.staffNumber === staffNumber || person.phone === phone
      if (institution.staff.some(person => person.userId && isSamePerson(person)))
        return refuse('该用户已注册')
      const applications = accountApplicationsOf(institution)
      if (applications.some(one => !one.review && isSamePerson(one)))
        return refuse('您已提交申请，请等待审核')

      hospital.smsCodes.delete(phone)
      const id = `S${institution.id}_${staffNumber}_${applications.length}`
      applications.push({
        id,
        name,
        staffNumber,
        phone,
        communityId: applicantCommunityId,
        certificateNumber: ZhiYeBH,
        appliedAt: now
      })
    }
  },

  'API_GongYongYW.svc': {
    GetYongHuSHList({ ShenHeDZ, GuanJianZi, DangQianYe }, { institution }) {
      const matchingApplications = accountApplicationsOf(institution)
        .filter(({ review }) => !!review === (ShenHeDZ === '1'))
        .filter(({ name, staffNumber, phone }) =>
          [name, staffNumber, phone].some(text => text.includes(GuanJianZi))
        )
        .sort((a, b) => lastChangeOf(b) - lastChangeOf(a))
      return matchingApplications
        .slice((DangQianYe - 1) * PAGE_SIZE, DangQianYe * PAGE_SIZE)
        .map(application => toReviewRecord(application, institution, matchingApplications.length))
    },

    SaveYongHuSH({ YongHuID, ShenHeZT, JuJueYY, YongHuSHQXList }, { institution, user, now }) {
      const application = accountApplicationsOf(institution).find(({ id }) => id === YongHuID)
      if (!application || application.review) return refuse('该申请已审核')
      const isApproved = ShenHeZT === '1'
      application.review = {
        isApproved,
        reviewerName: user.name,
        time: now,
        reason: JuJueYY ?? '',
        roles: isApproved ? YongHuSHQXList : null
      }
      if (isApproved) openAccount(institution, application, YongHuSHQXList)
    }
  },

  'API_BingRenYW.svc': {
    GetYongHuJBXX({ ZhiGongGH }, { institution }) {
      const person = institution.findPerson(ZhiGongGH)
      return person ? [{ ZhiGongLB: person.category, YiShengZYBH: certificateNumberOf(person) }] : []
    }
  }
})

const lastChangeOf = ({ appliedAt, review }: AccountApplication) => (review?.time ?? appliedAt).getTime()

function toReviewRecord(
  { id, name, staffNumber, phone, communityId, certificateNumber, appliedAt, review }: AccountApplication,
  institution: Institution,
  ZongRenShu: number
): RegistrationReviewRecord {
  return {
    YongHuID: id,
    ZhiGongXM: name,
    ZhiGongGH: staffNumber,
    ShouJiHao: phone,
    LaiYuan: institutionProfileOf(communityId || institution.id).name,
    KeShiMC: institution.findPerson(staffNumber)?.department.name ?? '',
    YiShengZYBH: certificateNumber,
    // Marks applicants who are not on the staff list.
    ZhuangTai: institution.findPerson(staffNumber) ? '' : '新用户',
    ShenQingSJT: serverDate(appliedAt),
    YongHuSHQXList: review ? review.roles : grantableRoles,
    ZongRenShu,
    ...(review && {
      ShenHeJG: review.isApproved ? '1' : '2',
      ShenHeRen: review.reviewerName,
      ShenHeSJT: serverDate(review.time),
      JuJueYY: review.reason
    })
  }
}
