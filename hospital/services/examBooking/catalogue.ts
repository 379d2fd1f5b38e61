import type {
  ExamCategoryRow,
  ExamDirectionRow,
  ExamItemRow,
  ExamPartRow,
  ExamTemplateRow,
  TemplateItemRow
} from '../../../src/script/rows/examBooking'
import { defineActions } from '../../service'
import { examCategories, examItems, bodyParts, type CatalogueItem } from '../../world/examBooking/catalogue'
import { directions } from '../../world/examBooking/data/catalogue'

/** A single row is answered without a list around it. */
const unwrapSingleRow = <Row>(rows: Row[]) => (rows.length === 1 ? rows[0] : rows)

export default defineActions({
  'API_JianChaYW.svc': {
    GetJianChaXMLX: () =>
      examCategories.map(({ code, name }): ExamCategoryRow => ({ JIANCHAXMLX: code, JIANCHAXMLXMC: name })),

    GetJianChaXMBW: ({ JIANCHAXMLX }) =>
      unwrapSingleRow(
        bodyParts
          .filter(part => part.category.code === JIANCHAXMLX)
          .map((part): ExamPartRow => ({
            JIANCHAXMLX,
            JIANCHAXMBWDM: part.code,
            JIANCHAXMBWMC: part.name,
            JIANCHAXMBWDL: part.device.code
          }))
      ),

    GetJianChaXMXX: ({ JIANCHABWDM }) =>
      unwrapSingleRow(examItems.filter(item => item.part.code === JIANCHABWDM).map(toItemRow)),

    GetJianChaXMFX: ({ JIANCHAXMFX }) =>
      (directions[JIANCHAXMFX as keyof typeof directions] ?? []).map((name, position): ExamDirectionRow => ({
        JIANCHAXMFXFDM: JIANCHAXMFX,
        JIANCHAXMFXDM: `${JIANCHAXMFX}${position + 1}`,
        JIANCHAXMFXMC: name
      })),

    /** Hospitals with templates have one for each category. */
    GetJianChaMBList: () =>
      examCategories.map(({ code, name }): ExamTemplateRow => ({ MOBANDM: code, MOBANMC: name })),

    /** The first level: the first item of every body part, and a heading for the part's other items. */
    GetJianChaMXXZList({ MOBANDM, FULEIXH }) {
      const toTemplateRow = (
        { code, name, note }: Pick<CatalogueItem, 'code' | 'name' | 'note'>,
        isLeaf = true
      ): TemplateItemRow => ({
        CengJi: FULEIXH ? '2' : '1',
        JIANCHAJYDM: code,
        JIANCHAJYMC: name,
        MOBANDM,
        MOJIEPB: isLeaf ? '1' : '0',
        BEIZHU: note ?? null,
        ZHIXINGKS: examCategories.find(({ code }) => code === MOBANDM)?.department
      })
      const itemsOfPart = (partCode: string) => examItems.filter(item => item.part.code === partCode)
      if (FULEIXH)
        return unwrapSingleRow(
          itemsOfPart(FULEIXH)
            .slice(1)
            .map(item => toTemplateRow(item))
        )
      return unwrapSingleRow(
        bodyParts
          .filter(part => part.category.code === MOBANDM)
          .flatMap(({ code, name }) => {
            const [firstItem, ...otherItems] = itemsOfPart(code)
            return [
              toTemplateRow(firstItem),
              ...(otherItems.length ? [toTemplateRow({ code, name: `${name}其他项目` }, false)] : [])
            ]
          })
      )
    }
  }
})

const toItemRow = ({ code, name, part, note, subParts, directionsKey }: CatalogueItem): ExamItemRow => ({
  JIANCHAXMLX: part.category.code,
  JIANCHABWDM: part.code,
  JIANCHAXMDM: code,
  JIANCHAXMMC: name,
  JIANCHAXMFX: directionsKey ?? null,
  JIANCHAXMDBW: subParts ? '1' : '0',
  JIANCHAXMDBWMC: subParts ? `${subParts.join('^')}^` : null,
  JIANCHAXMBZ: note ?? null
})
