import packageFile from '../../package.json'
import type { SessionProfile } from '../../src/script/rows/session'
import { withEncryptedFields } from '../ciphers'
import { timeText } from '../dates'
import { communityIds, institutionProfileOf } from '../institutions'
import { defineActions, refuse, type Context } from '../service'
import { partnerIdsOf } from '../world/alliance/communities'
import { pictureAddressOf, settingsOf } from '../world/settings'
import type { Staff } from '../world/staff'

const toInstitutionRow = (id: string) => ({ YiYuanID: id, YiYuanMC: institutionProfileOf(id).name })

/** The phone number and code come in Base64. For hospital 7003 the app encrypts them instead. */
const decodeParameter = (text = '', { HospitalID }: Context['credentials']) =>
  HospitalID === '7003' ? text : Buffer.from(text, 'base64').toString()

export default defineActions({
  'API_YongHuGL.svc': {
    GetYanZhengMa(_, { hospital, credentials }) {
      const [user, ...otherUsers] = hospital.world.usersWithPhone(credentials.OpenID)
      // Somebody who registers has no account yet, but sends the chosen hospital.
      if (!user && !credentials.HospitalID) return refuse('该手机号尚未注册')
      hospital.sendSmsCode(credentials.OpenID)
      if (!user) return {}
      return {
        HospitalID: user.hospitalId,
        SheQuID: user.communityId,
        YiYuanMC: institutionProfileOf(user.communityId || user.hospitalId).name,
        Hospitals: otherUsers.length
          ? [user, ...otherUsers].map(({ hospitalId }) => toInstitutionRow(hospitalId))
          : [],
        YiYuanList: partnerIdsOf(user).map(toInstitutionRow)
      }
    },

    YongHuDL(params, context) {
      const { hospital, institution, credentials } = context
      const phone = decodeParameter(params.ShouJiHao, credentials)
      const code = decodeParameter(params.YanZhengMa, credentials)
      const user = institution.staff.find(person => person.phone === phone && person.userId)
      if (!user || phone !== credentials.OpenID || !code || hospital.smsCodes.get(phone) !== code)
        return refuse('验证码错误或已失效')
      if (user.usesPassword && params.MiMa !== undefined && params.MiMa !== user.password)
        return refuse('登录密码错误')
      hospital.smsCodes.delete(phone)
      return withEncryptedFields(
        user.hospitalId,
        createSessionProfile(user, context),
        'ZhiGongID',
        'ShouJiHao',
        'YongHuXM'
      )
    },

    YongHuEJDL: ({ YongHuMM }, { user }) => (YongHuMM === user.password ? '1' : '登录密码错误，请重新输入'),

    /** Clinics to choose from when registering, besides the hospital itself. */
    GetZhuCeYYList: () =>
      communityIds.map(id => ({ FenYuanID: id, FenYuanMC: institutionProfileOf(id).name })),

    /** `findUser` has already checked the token. */
    ExistDengLuZT: () => null,

    YongHuTC(_, { hospital, credentials }) {
      hospital.tokens.revoke(credentials.Token)
    },

    SaveMoKuaiSY: () => null,
    /** The phone with this registration id gets the user's pushes. */
    SaveJiGuangToken({ JiGuangToken }, { hospital, credentials }) {
      hospital.pushes.claimPhone(JiGuangToken, credentials.Token)
    },
    GetRongYunToken: (_, { hospital, user }) => hospital.tokens.issue(user.id)
  }
})

function createSessionProfile(
  user: Staff,
  { hospital, institution, now, addressOf }: Context
): SessionProfile {
  const token = hospital.tokens.issue(user.id)
  return {
    YongHuID: user.userId,
    ZhiGongID: user.staffNumber,
    ShouJiHao: user.phone,
    YiYuanMC: institution.name,
    DengLuSJ: timeText(now),
    JiGuangToken: '',
    Token: token,
    Token2: token,
    HospitalID: user.hospitalId,
    JiGuangYYID: user.hospitalId,
    YongHuXM: user.name,
    YongHuTX: pictureAddressOf(user, addressOf),
    AppBanBH: packageFile.version,
    ShenFenZH: user.identity,
    ZhiCheng: user.title,
    ZhiWu: user.post,
    ZhiWuLB: user.post && '中层以上',
    ZhiGongLB: user.category,
    AppDownLoad: addressOf('files/app.html'),
    AppMC: '禾苗台',
    HaoYouTJ: addressOf('files/recommend.html'),
    // Phones of a community have to request a chat token.
    RongYunToken: user.communityId ? '' : hospital.tokens.issue(user.id),
    YiYuanDZCS: JSON.stringify(institutionProfileOf(user.hospitalId).parameters).replaceAll(
      '{hospital}',
      addressOf('')
    ),
    YongHuZSID: settingsOf(user).YongHuZSID ?? '',
    YongHuZS: settingsOf(user).YongHuZS ?? '',
    ErJiDLBZ: user.usesPassword ? '1' : '0',
    YuanQuID: user.department.campusNumber,
    ShiFouCKQB: user.category === '医生' ? 1 : 0
  }
}
