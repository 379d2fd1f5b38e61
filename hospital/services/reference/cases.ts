import type { CaseComment, CaseDetailRecord, CaseListRow } from '../../../src/script/rows/reference'
import { serverDate } from '../../dates'
import { memoize } from '../../memoize'
import { ContentWithCode, defineActions, refuse, type Context } from '../../service'
import { hasWard } from '../../world/departments'
import { casesOf, type LibraryCase } from '../../world/reference/cases'
import { diseaseHeadings, diseases } from '../../world/reference/data/cases'
import { drawChart } from '../../world/reference/pictures'
import { pageOf, findOrRefuse } from '../../world/reference/reading'
import { pictureAddressOf, settingsOf } from '../../world/settings'
import type { Staff } from '../../world/staff'

const favouriteCasesOf = memoize((_: Staff) => new Set<LibraryCase>())

const findCase = ({ BingLiID }: { BingLiID: unknown }, { institution }: Context) =>
  findOrRefuse(casesOf(institution), BingLiID, '病例不存在')

const countFieldsOf = ({ comments, likers }: LibraryCase, user: Staff) => ({
  PingLunShu: comments.length,
  DianZanShu: String(likers.size),
  ShiFouDZ: likers.has(user) ? '1' : '0'
})

const toCaseRows = (cases: LibraryCase[], DangQianYe: unknown, user: Staff): CaseListRow[] =>
  pageOf(cases, DangQianYe).map(libraryCase => ({
    BingLiID: libraryCase.id,
    BiaoTi: libraryCase.title,
    LaiYuan: libraryCase.department,
    HuanZheXXMS: `${libraryCase.patient[1]}，${libraryCase.patient[2]}`,
    FaBuRQ: serverDate(libraryCase.publishedAt),
    YueDuShu: libraryCase.viewCount,
    ...countFieldsOf(libraryCase, user)
  }))

function withPictures(text: string | undefined, addresses: string[]) {
  if (!addresses.length) return text
  const imageTags = addresses.map(address => `<img src="${address}">`).join('')
  return `${text}<br><br>${imageTags}<tallpine>${JSON.stringify({ imgUrlList: addresses.map(imgUrl => ({ imgUrl })) })}`
}

function toCaseDetail(libraryCase: LibraryCase, context: Context): CaseDetailRecord {
  const [XingMing, XingBie, HuanZheQKMS] = libraryCase.patient
  const {
    BingShi,
    LinChuangBX,
    FuZhuJC,
    TeShuJC = null,
    ZhenDuan,
    ZhiLiao,
    ShouShu = null
  } = libraryCase.sections
  const pictureAddresses = (libraryCase.charts ?? []).map((course, index) =>
    drawChart(context, `case${libraryCase.id}-${index}`, course)
  )
  return {
    XingMing,
    XingBie,
    KeShi: libraryCase.department,
    HuanZheQKMS,
    BingShi,
    LinChuangBX,
    FuZhuJC: withPictures(FuZhuJC, pictureAddresses),
    TeShuJC,
    ZhenDuan,
    ZhiLiao,
    ShouShu,
    ZhenDuanLB: JSON.stringify(
      libraryCase.diseases.map(JiBingMC => ({ JiBingID: diseases[JiBingMC][0], JiBingMC }))
    ),
    ...countFieldsOf(libraryCase, context.user)
  }
}

const matchesWord = ({ title, patient, diseases: diseaseNames }: LibraryCase, word: string) =>
  [title, patient[2], ...diseaseNames, ...diseaseNames.map(name => diseases[name][0])].some(text =>
    text.includes(word.toUpperCase())
  )

export default defineActions({
  'API_ZhiShiKBL.svc': {
    GetKeShiLB: (_, { institution }) =>
      institution.departments.filter(hasWard).map(({ id, name }) => ({ KeShiID: id, KeShiMC: name })),

    GetBingLiLB: ({ DangQianYe }, { institution, user }) =>
      toCaseRows(casesOf(institution), DangQianYe, user),

    GetBingLiLBBYKSID({ KeShiID, DangQianYe }, { institution, user }) {
      const { name } = findOrRefuse(institution.departments, KeShiID, '科室不存在')
      return toCaseRows(
        casesOf(institution).filter(one => one.department === name),
        DangQianYe,
        user
      )
    },

    GetBingLiLBBYICDGJC: ({ GuanJianZORICD, DangQianYe }, { institution, user }) =>
      toCaseRows(
        casesOf(institution).filter(one => matchesWord(one, String(GuanJianZORICD))),
        DangQianYe,
        user
      ),

    GetShouCangBLLB: ({ DangQianYe }, { user }) =>
      toCaseRows([...favouriteCasesOf(user)].reverse(), DangQianYe, user),

    GetBingLiMX(params, context) {
      const libraryCase = findCase(params, context)
      libraryCase.viewCount++
      return [toCaseDetail(libraryCase, context)]
    },

    GetZhenDuanXX: ({ ZhenDuanID }) =>
      Object.values(diseases)
        .find(([code]) => code === ZhenDuanID)
        ?.slice(1)
        .map((XiangMuNR, index) => ({ XiangMuMC: diseaseHeadings[index], XiangMuNR })),

    SaveBingLiDZ: (params, context) => void findCase(params, context).likers.add(context.user),
    CancelBingLiDZ: (params, context) => void findCase(params, context).likers.delete(context.user),

    ExistShouCangBL: (params, context) =>
      new ContentWithCode(favouriteCasesOf(context.user).has(findCase(params, context)) ? 1 : 99, null),
    SaveShouCangBL: (params, context) => void favouriteCasesOf(context.user).add(findCase(params, context)),
    CancelShouCangBL: (params, context) =>
      void favouriteCasesOf(context.user).delete(findCase(params, context)),

    GetBingLiPLLB: (params, context): CaseComment[] =>
      pageOf(findCase(params, context).comments, params.DangQianYe).map(({ id, author, time, text }) => ({
        PingLunID: id,
        ShouJiHao: author.phone,
        TouXiang: pictureAddressOf(author, context.addressOf),
        NiCheng: settingsOf(author).NiCheng ?? '',
        PingLunSJ: serverDate(time),
        PingLunNR: text
      })),

    SaveBingLiPL(params, context) {
      const text = params.PingLunNR || refuse('评论内容不能为空')
      findCase(params, context).comments.unshift({
        id: crypto.randomUUID(),
        author: context.user,
        time: context.now,
        text
      })
    },

    CancelBingLiPL({ PingLunID }, { institution, user }) {
      const cases = casesOf(institution)
      const comment = findOrRefuse(
        cases.flatMap(one => one.comments),
        PingLunID,
        '评论不存在'
      )
      if (comment.author !== user) refuse('只能删除自己的评论')
      for (const one of cases) one.comments = one.comments.filter(other => other !== comment)
    }
  }
})
