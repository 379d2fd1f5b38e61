import type { RegistrationReviewRecord } from '../../src/script/rows/registration'
import { serverDate } from '../dates'
import { communityIds, plainHospital, profileOf } from '../institutions'
import { defineActions, refuse } from '../service'
import { applicationsOf, certificateOf, openAccount, roles, type Application } from '../world/applications'
import type { Institution } from '../world/institution'

const PAGE = 10

export default defineActions({
  'API_YongHuGL.svc': {
    /** The hospital that leads the alliance reviews applicants from community clinics. */
    YongHuZC(params, { hospital, now }) {
      const { ZhiGongGH: number, ZhiGongXM: name, ShouJiHao: phone, YanZhengMa, ZhiYeBH, XuanZeYYID } = params
      const community = communityIds.includes(XuanZeYYID) ? XuanZeYYID : ''
      const institution = hospital.world.institution(community ? plainHospital : XuanZeYYID)
      if (!YanZhengMa || hospital.codes.get(phone) !== YanZhengMa) return refuse('验证码错误或已失效')
      if (!/^[\da-z-]+$/i.test(number)) return refuse('工号格式不正确')
      const isSame = (person: { number: string; phone: string }) =>
        person.number === number || person.phone === phone
      if (institution.staff.some(person => person.userId && isSame(person))) return refuse('该用户已注册')
      const applications = applicationsOf(institution)
      if (applications.some(one => !one.review && isSame(one))) return refuse('您已提交申请，请等待审核')

      hospital.codes.delete(phone)
      const id = `S${institution.id}_${number}_${applications.length}`
      applications.push({ id, name, number, phone, community, certificate: ZhiYeBH, applied: now })
    }
  },

  'API_GongYongYW.svc': {
    GetYongHuSHList({ ShenHeDZ, GuanJianZi, DangQianYe }, { institution }) {
      const found = applicationsOf(institution)
        .filter(({ review }) => !!review === (ShenHeDZ === '1'))
        .filter(({ name, number, phone }) => [name, number, phone].some(text => text.includes(GuanJianZi)))
        .sort((a, b) => lastChange(b) - lastChange(a))
      return found
        .slice((DangQianYe - 1) * PAGE, DangQianYe * PAGE)
        .map(application => reviewRecord(application, institution, found.length))
    },

    SaveYongHuSH({ YongHuID, ShenHeZT, JuJueYY, YongHuSHQXList }, { institution, user, now }) {
      const application = applicationsOf(institution).find(({ id }) => id === YongHuID)
      if (!application || application.review) return refuse('该申请已审核')
      const isApproved = ShenHeZT === '1'
      application.review = {
        isApproved,
        reviewer: user.name,
        time: now,
        reason: JuJueYY ?? '',
        roles: isApproved ? YongHuSHQXList : null
      }
      if (isApproved) openAccount(institution, application, YongHuSHQXList)
    }
  },

  'API_BingRenYW.svc': {
    GetYongHuJBXX({ ZhiGongGH }, { institution }) {
      const person = institution.person(ZhiGongGH)
      return person ? [{ ZhiGongLB: person.category, YiShengZYBH: certificateOf(person) }] : []
    }
  }
})

const lastChange = ({ applied, review }: Application) => (review?.time ?? applied).getTime()

function reviewRecord(
  { id, name, number, phone, community, certificate, applied, review }: Application,
  institution: Institution,
  ZongRenShu: number
): RegistrationReviewRecord {
  return {
    YongHuID: id,
    ZhiGongXM: name,
    ZhiGongGH: number,
    ShouJiHao: phone,
    LaiYuan: profileOf(community || institution.id).name,
    KeShiMC: institution.person(number)?.department.name ?? '',
    YiShengZYBH: certificate,
    // Marks applicants who are not on the staff list.
    ZhuangTai: institution.person(number) ? '' : '新用户',
    ShenQingSJT: serverDate(applied),
    YongHuSHQXList: review ? review.roles : roles,
    ZongRenShu,
    ...(review && {
      ShenHeJG: review.isApproved ? '1' : '2',
      ShenHeRen: review.reviewer,
      ShenHeSJT: serverDate(review.time),
      JuJueYY: review.reason
    })
  }
}
