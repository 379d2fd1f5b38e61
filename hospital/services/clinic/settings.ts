import type {
  Announcement,
  ClinicDepartment,
  ClinicSettings,
  ClinicShift
} from '../../../src/script/rows/clinic'
import { memoize } from '../../memoize'
import { defineActions, refuse } from '../../service'
import { signatureEnrolmentOf } from '../../world/clinic/enrolment'
import { settingsOf } from '../../world/settings'
import type { Staff } from '../../world/staff'

const initialNotices = ['工作日8:00至17:00在线，一般30分钟内回复。', '胸痛、呼吸困难等急症请直接到急诊就诊。']

const noticesAndShiftsOf = memoize((_: Staff) => ({
  notices: initialNotices.map((GongGaoMC, index): Announcement => ({
    GongGaoID: String(index + 1),
    GongGaoMC
  })),
  lastNoticeId: initialNotices.length,
  shifts: ['11', '21', '32', '41', '52'].map(([XingQi, BanCi]): ClinicShift => ({ XingQi, BanCi }))
}))

export default defineActions({
  'API_YiDongZJ.svc': {
    GetYiShengXXList({ YiShengID }, { institution, user, now }): ClinicSettings[] {
      const doctor = institution.findPerson(YiShengID) ?? user
      const settings = settingsOf(doctor)
      const { state, reason, application } = signatureEnrolmentOf(doctor, now)
      return [
        {
          YiShengXM: doctor.name,
          KeShiID: settings.KeShiID ?? doctor.department.id,
          KeShiMC: settings.KeShiMC ?? doctor.department.name,
          CaoZuoZT: settings.CaoZuoZT ?? '1',
          IsZhuanJia: doctor.title === '主任医师' ? '1' : '0',
          YiShengJS: settings.YiShengJJ ?? null,
          YiShengSC: settings.YiShengSC ?? null,
          GongGao: settings.GongGao ?? initialNotices[0],
          YiShengQMZT: state,
          YiShengQMBZ: reason,
          YiShengQMID: ['0', '1', '2'].includes(state) ? `QM${doctor.id}` : '',
          ShouJiHao: application?.phone ?? null,
          ZhengJianID: application?.identity ?? null,
          ZiGeZhengLB: application?.qualificationType ?? null,
          ZiGeZhengID: application?.qualificationNumber ?? null
        }
      ]
    },

    GetKeShiList: (_, { institution }): ClinicDepartment[] =>
      institution.departments
        .filter(({ kind }) => kind !== 'office' && kind !== 'direction')
        .map(({ id, name, pinyin }) => ({ KeShiID: id, KeShiMC: name, PinYinMa: pinyin })),

    GetGongGaoXX: (_, { user }) => noticesAndShiftsOf(user).notices,

    SaveGongGaoXX({ GongGaoMC }, { user }) {
      const noticesAndShifts = noticesAndShiftsOf(user)
      noticesAndShifts.notices.unshift({ GongGaoID: String(++noticesAndShifts.lastNoticeId), GongGaoMC })
      return noticesAndShifts.notices[0]
    },

    UpdateGongGaoXX({ GongGaoID, ZuoFeiBZ }, { user }) {
      const noticesAndShifts = noticesAndShiftsOf(user)
      if (ZuoFeiBZ === '1')
        noticesAndShifts.notices = noticesAndShifts.notices.filter(one => one.GongGaoID !== GongGaoID)
    },

    GetYiShengPB: (_, { user }) => noticesAndShiftsOf(user).shifts,

    SaveYiShengPB({ YiShengPBList }, { user }) {
      noticesAndShiftsOf(user).shifts = YiShengPBList
    },

    SynYWQDoctor({ doctorId = '', doctorIdType, uid, phone = '' }, { user, now }) {
      const enrolment = signatureEnrolmentOf(user, now)
      if (!['', '4'].includes(enrolment.state)) return refuse('已提交过申请')
      const application = {
        phone,
        identity: uid,
        qualificationType: doctorIdType,
        qualificationNumber: doctorId,
        createdAt: now
      }
      Object.assign(enrolment, { state: '-1', reason: '', application })
    }
  }
})
