import type { DoctorProfileRecord, WorkloadRow } from '../../src/script/rows/me'
import { dayText } from '../dates'
import { Random } from '../random'
import { defineActions, refuse, type Context } from '../service'
import { pictureAddressOf, settingsOf } from '../world/settings'
import type { Staff } from '../world/staff'

export default defineActions({
  'API_GongYongYW.svc': {
    GetYongHuGRXX: (_, context) => [createUserProfile(context)],
    SaveYongHuGRXX({ YiShengJJ, YiShengSC }, { user }) {
      Object.assign(settingsOf(user), { YiShengJJ, YiShengSC })
    },
    GetYongHuGZL: ({ KaiShiSJ }, context) => [createWorkload(KaiShiSJ, context)]
  },

  'API_YiDongZJ.svc': {
    /** Saves one setting or all of them. The online clinic sends the introduction as `YiShengJS`. */
    UpdateYiShengXX({ YiShengJS, ...params }, { user }) {
      if (YiShengJS !== undefined) params.YiShengJJ = YiShengJS
      const endsQuietTime = params.MianDaRao === '0' && !('KaiShiSJ' in params)
      Object.assign(settingsOf(user), params, endsQuietTime && { KaiShiSJ: '', JieShuSJ: '' })
    }
  },

  'API_YongHuGL.svc': {
    UpdateYongHuXX({ ErJiDLBZ, XingBie, ...settings }, { user }) {
      if (XingBie) user.sex = XingBie
      if (ErJiDLBZ !== undefined) user.usesPassword = String(ErJiDLBZ) === '1'
      Object.assign(settingsOf(user), settings)
    }
  },

  'API_TuPianGL.svc': {
    async UploadYongHuTX(_, { hospital, user, files, addressOf }) {
      if (!files.TouXiangURL?.type.startsWith('image/')) return refuse('请上传图片')
      // Each picture replaces the former one at the same address.
      const path = await hospital.storeFile(files.TouXiangURL, `portraits/${user.id}/me.png`)
      settingsOf(user).TouXiang = path
      return { TouXiangURL: JSON.stringify({ TouXiangURL: addressOf(path) }) }
    }
  },

  Account: {
    ChangePassword({ 手机号, 验证码, 密码 }, { hospital, user }) {
      if (手机号 !== user.phone) return refuse('只能修改本人的密码')
      if (!验证码 || hospital.smsCodes.get(手机号) !== 验证码) return refuse('验证码错误或已失效')
      hospital.smsCodes.delete(手机号)
      user.password = 密码
    }
  }
})

function createUserProfile({ user, addressOf, institution }: Context): DoctorProfileRecord {
  const settings = settingsOf(user)
  const random = new Random(`profile ${user.id}`)
  return {
    XingMing: user.name,
    XingBie: user.sex,
    ZhiWu: user.post,
    ZhiCheng: user.title,
    ShouJiHao: user.phone,
    GongHao: user.staffNumber,
    ZhiGongLB: user.category,
    JingYanZhi: random.integer(20, 480) * 5,
    JiuZhenPJ: user.category === '医生' ? random.integer(42, 50) / 10 : null,
    YiShengJJ: settings.YiShengJJ ?? null,
    YiShengSC: settings.YiShengSC ?? null,
    TouXiang: pictureAddressOf(user, addressOf),
    ErWeiMMP: createBusinessCard(user, institution.name),
    ZaiXianWZ: settings.ZaiXianWZBZ,
    TuWenZX: settings.TuWenZXBZ,
    FuZhenPY: settings.FuZhenPYBZ,
    JiaHaoSQ: settings.JiaHaoSQBZ,
    JieShouXXTZ: settings.JieShouXXTZ,
    ShengYinZD: settings.ShengYinZD,
    MianDaRao: settings.MianDaRao,
    KaiShiSJ: settings.KaiShiSJ,
    JieShuSJ: settings.JieShuSJ
  }
}

/** A vCard, which a phone can add to its address book. */
const createBusinessCard = ({ name, department, title, deskPhone }: Staff, hospitalName: string) =>
  [
    'BEGIN:VCARD',
    'VERSION:3.0',
    `FN:${name}`,
    `ORG:${hospitalName};${department.name}`,
    `TITLE:${title}`,
    `TEL;TYPE=WORK:${deskPhone}`,
    'END:VCARD'
  ].join('\n')

/** A doctor's work since a day "yyyyMMdd". Present inpatients are counted, the rest is invented. */
function createWorkload(KaiShiSJ: string, { user, institution, now }: Context): WorkloadRow {
  const random = new Random(`workload ${user.id} ${KaiShiSJ}`)
  const elapsedDaysOfMonth = now.getDate()
  const admittedPatients = institution.inpatients.filter(
    ({ doctor, admittedAt }) => doctor === user && dayText(admittedAt).replaceAll('-', '') >= KaiShiSJ
  )
  const MenZhenRS = Math.round(elapsedDaysOfMonth * random.between(6, 15))
  const ZhuYuanRS = user.department.ward
    ? admittedPatients.length + Math.round(elapsedDaysOfMonth * random.between(0.2, 0.5))
    : 0
  return {
    MenZhenRS,
    ZhuYuanRS,
    MenZhenSR: Math.round(MenZhenRS * random.between(140, 260)),
    ZhuYuanSR: Math.round(ZhuYuanRS * random.between(7000, 16000)),
    ShouShuLS: admittedPatients.filter(({ operation }) => operation && operation.date <= now).length,
    MenZhenJCSR: null,
    ZhuYuanJCSR: null
  }
}
