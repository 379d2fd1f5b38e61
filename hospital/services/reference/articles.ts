import type { ArticleContent, ArticleRow, SourceSubscription } from '../../../src/script/rows/reference'
import { oncePer } from '../../oncePer'
import { Coded, defineActions } from '../../service'
import { articles, sources, subjects } from '../../world/reference/data/articles'
import { logoPicture } from '../../world/reference/pictures'
import { numbered, pageOf, withId } from '../../world/reference/reading'
import type { Staff } from '../../world/staff'

const all = numbered(
  Object.entries(articles).flatMap(([kind, rows]) =>
    rows.map(([subject, source, title, summary, text]) => ({ kind, subject, source, title, summary, text }))
  )
)
type Article = (typeof all)[number]

const allSubjects = numbered(subjects.map(name => ({ name })))
const allSources = numbered(sources.map(name => ({ name })))
const articleOf = (id: unknown) => withId(all, id, '文章不存在')
const subjectOf = (id: unknown) => withId(allSubjects, id, '学科不存在').name
const sourceOf = (id: unknown) => withId(allSources, id, '来源不存在').name

const choicesOf = oncePer((_: Staff) => ({
  favourites: new Set<Article>(),
  subjects: new Set<string>(),
  sources: new Set<string>()
}))

/** Without a subscription, articles of all subjects and sources. */
function feed(kind: keyof typeof articles, user: Staff) {
  const { subjects, sources } = choicesOf(user)
  const allows = (chosen: Set<string>, name: string) => !chosen.size || chosen.has(name)
  return all.filter(one => one.kind === kind && allows(subjects, one.subject) && allows(sources, one.source))
}

const headOf = ({ title, source, subject }: Article) => ({
  BiaoTi: title,
  ZiXunLYMC: source,
  SuoShuXXLY: subject
})
const listOf = (rows: Article[], DangQianYe: unknown): ArticleRow[] =>
  pageOf(rows, DangQianYe).map(one => ({ WenZhangID: one.id, ZhaiYao: one.summary, ...headOf(one) }))

export default defineActions({
  'API_YiXueZX.svc': {
    GetJinRiTTLB: ({ DangQianYe }) =>
      listOf(
        all.filter((_, index) => index % 3 === 0),
        DangQianYe
      ),
    GetZiXunLB: ({ DangQianYe }, { user }) => listOf(feed('资讯', user), DangQianYe),
    GetXueShuLB: ({ DangQianYe }, { user }) => listOf(feed('学术', user), DangQianYe),
    GetShouCangLB: ({ DangQianYe }, { user }) =>
      listOf([...choicesOf(user).favourites].reverse(), DangQianYe),

    GetZiXunNR({ WenZhangID }): ArticleContent {
      const one = articleOf(WenZhangID)
      return { ...headOf(one), NeiRong: `<p><b>${one.summary}</b></p><p>${one.text}</p>` }
    },

    ExistShouCangXX: ({ WenZhangID }, { user }) =>
      new Coded(Number(choicesOf(user).favourites.has(articleOf(WenZhangID))), null),
    SaveShouCangNR: ({ WenZhangID }, { user }) => void choicesOf(user).favourites.add(articleOf(WenZhangID)),
    CancelShouCangNR: ({ WenZhangID }, { user }) =>
      void choicesOf(user).favourites.delete(articleOf(WenZhangID)),

    GetKeShiDY: (_, { user }) =>
      allSubjects.map(({ id, name }) => ({
        XueKeID: id,
        MingCheng: name,
        ShiFouDY: choicesOf(user).subjects.has(name) ? '1' : '0'
      })),
    SaveXueKeDY: ({ XueKeID }, { user }) => void choicesOf(user).subjects.add(subjectOf(XueKeID)),
    CancelXueKeDY: ({ XueKeID }, { user }) => void choicesOf(user).subjects.delete(subjectOf(XueKeID)),

    GetZiXunDYLB: (_, context): SourceSubscription[] =>
      allSources.map(({ id, name }, index) => {
        const subscribed = Number(choicesOf(context.user).sources.has(name))
        return {
          ZiXunLYID: id,
          MingCheng: name,
          TuPianDZ: logoPicture(context, index, name),
          DingYueRS: 412 - index * 87 + subscribed,
          ShiFouDY: String(subscribed)
        }
      }),
    SaveZiXunDY: ({ ZiXunLYID }, { user }) => void choicesOf(user).sources.add(sourceOf(ZiXunLYID)),
    CancelZiXunDY: ({ ZiXunLYID }, { user }) => void choicesOf(user).sources.delete(sourceOf(ZiXunLYID))
  }
})
