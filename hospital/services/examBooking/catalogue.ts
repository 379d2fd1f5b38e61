import type {
  ExamCategoryRow,
  ExamDirectionRow,
  ExamItemRow,
  ExamPartRow,
  ExamTemplateRow,
  TemplateItemRow
} from '../../../src/script/rows/examBooking'
import { defineActions } from '../../service'
import { categories, items, parts, type CatalogueItem } from '../../world/examBooking/catalogue'
import { directions } from '../../world/examBooking/data/catalogue'

/** A single row is answered without a list around it. */
const listed = <Row>(rows: Row[]) => (rows.length === 1 ? rows[0] : rows)

export default defineActions({
  'API_JianChaYW.svc': {
    GetJianChaXMLX: () =>
      categories.map(({ code, name }): ExamCategoryRow => ({ JIANCHAXMLX: code, JIANCHAXMLXMC: name })),

    GetJianChaXMBW: ({ JIANCHAXMLX }) =>
      listed(
        parts
          .filter(part => part.category.code === JIANCHAXMLX)
          .map((part): ExamPartRow => ({
            JIANCHAXMLX,
            JIANCHAXMBWDM: part.code,
            JIANCHAXMBWMC: part.name,
            JIANCHAXMBWDL: part.device.code
          }))
      ),

    GetJianChaXMXX: ({ JIANCHABWDM }) =>
      listed(items.filter(item => item.part.code === JIANCHABWDM).map(itemRow)),

    GetJianChaXMFX: ({ JIANCHAXMFX }) =>
      (directions[JIANCHAXMFX as keyof typeof directions] ?? []).map((name, position): ExamDirectionRow => ({
        JIANCHAXMFXFDM: JIANCHAXMFX,
        JIANCHAXMFXDM: `${JIANCHAXMFX}${position + 1}`,
        JIANCHAXMFXMC: name
      })),

    /** Hospitals with templates have one for each category. */
    GetJianChaMBList: () =>
      categories.map(({ code, name }): ExamTemplateRow => ({ MOBANDM: code, MOBANMC: name })),

    /** The first level: the first item of every body part, and a heading for the part's other items. */
    GetJianChaMXXZList({ MOBANDM, FULEIXH }) {
      const row = (
        { code, name, note }: Pick<CatalogueItem, 'code' | 'name' | 'note'>,
        isLeaf = true
      ): TemplateItemRow => ({
        CengJi: FULEIXH ? '2' : '1',
        JIANCHAJYDM: code,
        JIANCHAJYMC: name,
        MOBANDM,
        MOJIEPB: isLeaf ? '1' : '0',
        BEIZHU: note ?? null,
        ZHIXINGKS: categories.find(({ code }) => code === MOBANDM)?.department
      })
      const itemsOf = (code: string) => items.filter(item => item.part.code === code)
      if (FULEIXH)
        return listed(
          itemsOf(FULEIXH)
            .slice(1)
            .map(item => row(item))
        )
      return listed(
        parts
          .filter(part => part.category.code === MOBANDM)
          .flatMap(({ code, name }) => {
            const [first, ...others] = itemsOf(code)
            return [row(first), ...(others.length ? [row({ code, name: `${name}其他项目` }, false)] : [])]
          })
      )
    }
  }
})

const itemRow = ({ code, name, part, note, subParts, directions }: CatalogueItem): ExamItemRow => ({
  JIANCHAXMLX: part.category.code,
  JIANCHABWDM: part.code,
  JIANCHAXMDM: code,
  JIANCHAXMMC: name,
  JIANCHAXMFX: directions ?? null,
  JIANCHAXMDBW: subParts ? '1' : '0',
  JIANCHAXMDBWMC: subParts ? `${subParts.join('^')}^` : null,
  JIANCHAXMBZ: note ?? null
})
