import packageFile from '../../package.json'
import type { SessionProfile } from '../../src/script/rows/session'
import { encryptFor } from '../ciphers'
import { timeText } from '../dates'
import { communityIds, profileOf } from '../institutions'
import { defineActions, refuse, type Context } from '../service'
import { partnersOf } from '../world/alliance/communities'
import { pictureOf, settingsOf } from '../world/settings'
import type { Staff } from '../world/staff'

const listed = (id: string) => ({ YiYuanID: id, YiYuanMC: profileOf(id).name })

/** The phone number and code come in Base64. For hospital 7003 the app encrypts them instead. */
const plainText = (text = '', { HospitalID }: Context['signIn']) =>
  HospitalID === '7003' ? text : Buffer.from(text, 'base64').toString()

export default defineActions({
  'API_YongHuGL.svc': {
    GetYanZhengMa(_, { hospital, signIn }) {
      const [user, ...others] = hospital.world.usersWithPhone(signIn.OpenID)
      // Somebody who registers has no account yet, but sends the chosen hospital.
      if (!user && !signIn.HospitalID) return refuse('该手机号尚未注册')
      hospital.sendCode(signIn.OpenID)
      if (!user) return {}
      return {
        HospitalID: user.hospital,
        SheQuID: user.community,
        YiYuanMC: profileOf(user.community || user.hospital).name,
        Hospitals: others.length ? [user, ...others].map(({ hospital }) => listed(hospital)) : [],
        YiYuanList: partnersOf(user).map(listed)
      }
    },

    YongHuDL(params, context) {
      const { hospital, institution, signIn } = context
      const phone = plainText(params.ShouJiHao, signIn)
      const code = plainText(params.YanZhengMa, signIn)
      const user = institution.staff.find(person => person.phone === phone && person.userId)
      if (!user || phone !== signIn.OpenID || !code || hospital.codes.get(phone) !== code)
        return refuse('验证码错误或已失效')
      if (user.usesPassword && params.MiMa !== undefined && params.MiMa !== user.password)
        return refuse('登录密码错误')
      hospital.codes.delete(phone)
      return encryptFor(user.hospital, profile(user, context), 'ZhiGongID', 'ShouJiHao', 'YongHuXM')
    },

    YongHuEJDL: ({ YongHuMM }, { user }) => (YongHuMM === user.password ? '1' : '登录密码错误，请重新输入'),

    /** Clinics to choose from when registering, besides the hospital itself. */
    GetZhuCeYYList: () => communityIds.map(id => ({ FenYuanID: id, FenYuanMC: profileOf(id).name })),

    /** `findUser` has already checked the token. */
    ExistDengLuZT: () => null,

    YongHuTC(_, { hospital, signIn }) {
      hospital.tokens.end(signIn.Token)
    },

    SaveMoKuaiSY: () => null,
    /** The phone with this registration id gets the user's pushes. */
    SaveJiGuangToken({ JiGuangToken }, { hospital, signIn }) {
      hospital.pushes.claim(JiGuangToken, signIn.Token)
    },
    GetRongYunToken: (_, { hospital, user }) => hospital.tokens.issue(user.id)
  }
})

function profile(user: Staff, { hospital, institution, now, address }: Context): SessionProfile {
  const token = hospital.tokens.issue(user.id)
  return {
    YongHuID: user.userId,
    ZhiGongID: user.number,
    ShouJiHao: user.phone,
    YiYuanMC: institution.name,
    DengLuSJ: timeText(now),
    JiGuangToken: '',
    Token: token,
    Token2: token,
    HospitalID: user.hospital,
    JiGuangYYID: user.hospital,
    YongHuXM: user.name,
    YongHuTX: pictureOf(user, address),
    AppBanBH: packageFile.version,
    ShenFenZH: user.identity,
    ZhiCheng: user.title,
    ZhiWu: user.post,
    ZhiWuLB: user.post && '中层以上',
    ZhiGongLB: user.category,
    AppDownLoad: address('files/app.html'),
    AppMC: '禾苗台',
    HaoYouTJ: address('files/recommend.html'),
    RongYunToken: hospital.tokens.issue(user.id),
    YiYuanDZCS: JSON.stringify(profileOf(user.hospital).parameters).replaceAll('{hospital}', address('')),
    YongHuZSID: settingsOf(user).YongHuZSID ?? '',
    YongHuZS: settingsOf(user).YongHuZS ?? '',
    ErJiDLBZ: user.usesPassword ? '1' : '0',
    YuanQuID: user.department.campus,
    ShiFouCKQB: user.category === '医生' ? 1 : 0
  }
}
