import type { CaseComment, CaseDetailRecord, CaseListRow } from '../../../src/script/rows/reference'
import { serverDate } from '../../dates'
import { oncePer } from '../../oncePer'
import { Coded, defineActions, refuse, type Context } from '../../service'
import { hasWard } from '../../world/departments'
import { casesOf, type LibraryCase } from '../../world/reference/cases'
import { diseaseHeadings, diseases } from '../../world/reference/data/cases'
import { coursePicture } from '../../world/reference/pictures'
import { pageOf, withId } from '../../world/reference/reading'
import { pictureOf, settingsOf } from '../../world/settings'
import type { Staff } from '../../world/staff'

const favouritesOf = oncePer((_: Staff) => new Set<LibraryCase>())

const caseOf = ({ BingLiID }: { BingLiID: unknown }, { institution }: Context) =>
  withId(casesOf(institution), BingLiID, '病例不存在')

const counts = ({ comments, likers }: LibraryCase, user: Staff) => ({
  PingLunShu: comments.length,
  DianZanShu: String(likers.size),
  ShiFouDZ: likers.has(user) ? '1' : '0'
})

const listOf = (cases: LibraryCase[], DangQianYe: unknown, user: Staff): CaseListRow[] =>
  pageOf(cases, DangQianYe).map(one => ({
    BingLiID: one.id,
    BiaoTi: one.title,
    LaiYuan: one.department,
    HuanZheXXMS: `${one.patient[1]}，${one.patient[2]}`,
    FaBuRQ: serverDate(one.published),
    YueDuShu: one.readers,
    ...counts(one, user)
  }))

function withPictures(text: string | undefined, addresses: string[]) {
  if (!addresses.length) return text
  const tags = addresses.map(address => `<img src="${address}">`).join('')
  return `${text}<br><br>${tags}<tallpine>${JSON.stringify({ imgUrlList: addresses.map(imgUrl => ({ imgUrl })) })}`
}

function detailOf(one: LibraryCase, context: Context): CaseDetailRecord {
  const [XingMing, XingBie, HuanZheQKMS] = one.patient
  const { BingShi, LinChuangBX, FuZhuJC, TeShuJC = null, ZhenDuan, ZhiLiao, ShouShu = null } = one.sections
  const pictures = (one.courses ?? []).map((course, index) =>
    coursePicture(context, `case${one.id}-${index}`, course)
  )
  return {
    XingMing,
    XingBie,
    KeShi: one.department,
    HuanZheQKMS,
    BingShi,
    LinChuangBX,
    FuZhuJC: withPictures(FuZhuJC, pictures),
    TeShuJC,
    ZhenDuan,
    ZhiLiao,
    ShouShu,
    ZhenDuanLB: JSON.stringify(one.diseases.map(JiBingMC => ({ JiBingID: diseases[JiBingMC][0], JiBingMC }))),
    ...counts(one, context.user)
  }
}

const isAbout = ({ title, patient, diseases: names }: LibraryCase, word: string) =>
  [title, patient[2], ...names, ...names.map(name => diseases[name][0])].some(text =>
    text.includes(word.toUpperCase())
  )

export default defineActions({
  'API_ZhiShiKBL.svc': {
    GetKeShiLB: (_, { institution }) =>
      institution.departments.filter(hasWard).map(({ id, name }) => ({ KeShiID: id, KeShiMC: name })),

    GetBingLiLB: ({ DangQianYe }, { institution, user }) => listOf(casesOf(institution), DangQianYe, user),

    GetBingLiLBBYKSID({ KeShiID, DangQianYe }, { institution, user }) {
      const { name } = withId(institution.departments, KeShiID, '科室不存在')
      return listOf(
        casesOf(institution).filter(one => one.department === name),
        DangQianYe,
        user
      )
    },

    GetBingLiLBBYICDGJC: ({ GuanJianZORICD, DangQianYe }, { institution, user }) =>
      listOf(
        casesOf(institution).filter(one => isAbout(one, String(GuanJianZORICD))),
        DangQianYe,
        user
      ),

    GetShouCangBLLB: ({ DangQianYe }, { user }) =>
      listOf([...favouritesOf(user)].reverse(), DangQianYe, user),

    GetBingLiMX(params, context) {
      const one = caseOf(params, context)
      one.readers++
      return [detailOf(one, context)]
    },

    GetZhenDuanXX: ({ ZhenDuanID }) =>
      Object.values(diseases)
        .find(([code]) => code === ZhenDuanID)
        ?.slice(1)
        .map((XiangMuNR, index) => ({ XiangMuMC: diseaseHeadings[index], XiangMuNR })),

    SaveBingLiDZ: (params, context) => void caseOf(params, context).likers.add(context.user),
    CancelBingLiDZ: (params, context) => void caseOf(params, context).likers.delete(context.user),

    ExistShouCangBL: (params, context) =>
      new Coded(favouritesOf(context.user).has(caseOf(params, context)) ? 1 : 99, null),
    SaveShouCangBL: (params, context) => void favouritesOf(context.user).add(caseOf(params, context)),
    CancelShouCangBL: (params, context) => void favouritesOf(context.user).delete(caseOf(params, context)),

    GetBingLiPLLB: (params, context): CaseComment[] =>
      pageOf(caseOf(params, context).comments, params.DangQianYe).map(({ id, author, time, text }) => ({
        PingLunID: id,
        ShouJiHao: author.phone,
        TouXiang: pictureOf(author, context.address),
        NiCheng: settingsOf(author).NiCheng ?? '',
        PingLunSJ: serverDate(time),
        PingLunNR: text
      })),

    SaveBingLiPL(params, context) {
      const text = params.PingLunNR || refuse('评论内容不能为空')
      caseOf(params, context).comments.unshift({
        id: crypto.randomUUID(),
        author: context.user,
        time: context.now,
        text
      })
    },

    CancelBingLiPL({ PingLunID }, { institution, user }) {
      const cases = casesOf(institution)
      const comment = withId(
        cases.flatMap(one => one.comments),
        PingLunID,
        '评论不存在'
      )
      if (comment.author !== user) refuse('只能删除自己的评论')
      for (const one of cases) one.comments = one.comments.filter(other => other !== comment)
    }
  }
})
