import type { Announcement, ClinicDepartment, ClinicSettings, Shift } from '../../../src/script/rows/clinic'
import { oncePer } from '../../oncePer'
import { defineActions, refuse } from '../../service'
import { enrolmentOf } from '../../world/clinic/enrolment'
import { settingsOf } from '../../world/settings'
import type { Staff } from '../../world/staff'

const firstNotices = ['工作日8:00至17:00在线，一般30分钟内回复。', '胸痛、呼吸困难等急症请直接到急诊就诊。']

const officeOf = oncePer((_: Staff) => ({
  notices: firstNotices.map((GongGaoMC, index): Announcement => ({
    GongGaoID: String(index + 1),
    GongGaoMC
  })),
  lastNotice: firstNotices.length,
  shifts: ['11', '21', '32', '41', '52'].map(([XingQi, BanCi]): Shift => ({ XingQi, BanCi }))
}))

export default defineActions({
  'API_YiDongZJ.svc': {
    GetYiShengXXList({ YiShengID }, { institution, user, now }): ClinicSettings[] {
      const doctor = institution.person(YiShengID) ?? user
      const settings = settingsOf(doctor)
      const { state, reason, application } = enrolmentOf(doctor, now)
      return [
        {
          YiShengXM: doctor.name,
          KeShiID: settings.KeShiID ?? doctor.department.id,
          KeShiMC: settings.KeShiMC ?? doctor.department.name,
          CaoZuoZT: settings.CaoZuoZT ?? '1',
          IsZhuanJia: doctor.title === '主任医师' ? '1' : '0',
          YiShengJS: settings.YiShengJJ ?? null,
          YiShengSC: settings.YiShengSC ?? null,
          GongGao: settings.GongGao ?? firstNotices[0],
          YiShengQMZT: state,
          YiShengQMBZ: reason,
          YiShengQMID: ['0', '1', '2'].includes(state) ? `QM${doctor.id}` : '',
          ShouJiHao: application?.phone ?? null,
          ZhengJianID: application?.identity ?? null,
          ZiGeZhengLB: application?.category ?? null,
          ZiGeZhengID: application?.certificate ?? null
        }
      ]
    },

    GetKeShiList: (_, { institution }): ClinicDepartment[] =>
      institution.departments
        .filter(({ kind }) => kind !== 'office' && kind !== 'direction')
        .map(({ id, name, pinyin }) => ({ KeShiID: id, KeShiMC: name, PinYinMa: pinyin })),

    GetGongGaoXX: (_, { user }) => officeOf(user).notices,

    SaveGongGaoXX({ GongGaoMC }, { user }) {
      const office = officeOf(user)
      office.notices.unshift({ GongGaoID: String(++office.lastNotice), GongGaoMC })
      return office.notices[0]
    },

    UpdateGongGaoXX({ GongGaoID, ZuoFeiBZ }, { user }) {
      const office = officeOf(user)
      if (ZuoFeiBZ === '1') office.notices = office.notices.filter(one => one.GongGaoID !== GongGaoID)
    },

    GetYiShengPB: (_, { user }) => officeOf(user).shifts,

    SaveYiShengPB({ YiShengPBList }, { user }) {
      officeOf(user).shifts = YiShengPBList
    },

    SynYWQDoctor({ doctorId = '', doctorIdType, uid, phone = '' }, { user, now }) {
      const enrolment = enrolmentOf(user, now)
      if (!['', '4'].includes(enrolment.state)) return refuse('已提交过申请')
      const application = { phone, identity: uid, category: doctorIdType, certificate: doctorId, made: now }
      Object.assign(enrolment, { state: '-1', reason: '', application })
    }
  }
})
