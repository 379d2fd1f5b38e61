import type { ArticleContent, ArticleRow, SourceSubscription } from '../../../src/script/rows/reference'
import { memoize } from '../../memoize'
import { ContentWithCode, defineActions } from '../../service'
import { articles, sources, subjects } from '../../world/reference/data/articles'
import { drawLogo } from '../../world/reference/pictures'
import { withIds, pageOf, findOrRefuse } from '../../world/reference/reading'
import type { Staff } from '../../world/staff'

const allArticles = withIds(
  Object.entries(articles).flatMap(([kind, rows]) =>
    rows.map(([subject, source, title, summary, text]) => ({ kind, subject, source, title, summary, text }))
  )
)
type Article = (typeof allArticles)[number]

const allSubjects = withIds(subjects.map(name => ({ name })))
const allSources = withIds(sources.map(name => ({ name })))
const findArticle = (id: unknown) => findOrRefuse(allArticles, id, '文章不存在')
const subjectNameOf = (id: unknown) => findOrRefuse(allSubjects, id, '学科不存在').name
const sourceNameOf = (id: unknown) => findOrRefuse(allSources, id, '来源不存在').name

const preferencesOf = memoize((_: Staff) => ({
  favourites: new Set<Article>(),
  subjects: new Set<string>(),
  sources: new Set<string>()
}))

/** Without a subscription, articles of all subjects and sources. */
function findSubscribedArticles(kind: keyof typeof articles, user: Staff) {
  const { subjects: subscribedSubjects, sources: subscribedSources } = preferencesOf(user)
  const matchesSubscription = (subscribedNames: Set<string>, name: string) =>
    !subscribedNames.size || subscribedNames.has(name)
  return allArticles.filter(
    one =>
      one.kind === kind &&
      matchesSubscription(subscribedSubjects, one.subject) &&
      matchesSubscription(subscribedSources, one.source)
  )
}

const headingFieldsOf = ({ title, source, subject }: Article) => ({
  BiaoTi: title,
  ZiXunLYMC: source,
  SuoShuXXLY: subject
})
const toArticleRows = (articlesToList: Article[], DangQianYe: unknown): ArticleRow[] =>
  pageOf(articlesToList, DangQianYe).map(one => ({
    WenZhangID: one.id,
    ZhaiYao: one.summary,
    ...headingFieldsOf(one)
  }))

export default defineActions({
  'API_YiXueZX.svc': {
    GetJinRiTTLB: ({ DangQianYe }) =>
      toArticleRows(
        allArticles.filter((_, index) => index % 3 === 0),
        DangQianYe
      ),
    GetZiXunLB: ({ DangQianYe }, { user }) => toArticleRows(findSubscribedArticles('资讯', user), DangQianYe),
    GetXueShuLB: ({ DangQianYe }, { user }) =>
      toArticleRows(findSubscribedArticles('学术', user), DangQianYe),
    GetShouCangLB: ({ DangQianYe }, { user }) =>
      toArticleRows([...preferencesOf(user).favourites].reverse(), DangQianYe),

    GetZiXunNR({ WenZhangID }): ArticleContent {
      const article = findArticle(WenZhangID)
      return {
        ...headingFieldsOf(article),
        NeiRong: `<p><b>${article.summary}</b></p><p>${article.text}</p>`
      }
    },

    ExistShouCangXX: ({ WenZhangID }, { user }) =>
      new ContentWithCode(Number(preferencesOf(user).favourites.has(findArticle(WenZhangID))), null),
    SaveShouCangNR: ({ WenZhangID }, { user }) =>
      void preferencesOf(user).favourites.add(findArticle(WenZhangID)),
    CancelShouCangNR: ({ WenZhangID }, { user }) =>
      void preferencesOf(user).favourites.delete(findArticle(WenZhangID)),

    GetKeShiDY: (_, { user }) =>
      allSubjects.map(({ id, name }) => ({
        XueKeID: id,
        MingCheng: name,
        ShiFouDY: preferencesOf(user).subjects.has(name) ? '1' : '0'
      })),
    SaveXueKeDY: ({ XueKeID }, { user }) => void preferencesOf(user).subjects.add(subjectNameOf(XueKeID)),
    CancelXueKeDY: ({ XueKeID }, { user }) =>
      void preferencesOf(user).subjects.delete(subjectNameOf(XueKeID)),

    GetZiXunDYLB: (_, context): SourceSubscription[] =>
      allSources.map(({ id, name }, index) => {
        const ownSubscriptionCount = Number(preferencesOf(context.user).sources.has(name))
        return {
          ZiXunLYID: id,
          MingCheng: name,
          TuPianDZ: drawLogo(context, index, name),
          DingYueRS: 412 - index * 87 + ownSubscriptionCount,
          ShiFouDY: String(ownSubscriptionCount)
        }
      }),
    SaveZiXunDY: ({ ZiXunLYID }, { user }) => void preferencesOf(user).sources.add(sourceNameOf(ZiXunLYID)),
    CancelZiXunDY: ({ ZiXunLYID }, { user }) =>
      void preferencesOf(user).sources.delete(sourceNameOf(ZiXunLYID))
  }
})
