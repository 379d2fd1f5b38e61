import type { DrugDetailEntry, DrugListRow } from '../../../src/script/rows/reference'
import { pinyinInitials } from '../../pinyin'
import { defineActions } from '../../service'
import { drugHeadings, handbook } from '../../world/reference/data/drugs'
import { withIds, findOrRefuse } from '../../world/reference/reading'

const categories = withIds(Object.keys(handbook).map(name => ({ name })))
const subcategories = withIds(
  categories.flatMap(category =>
    Object.entries(handbook[category.name]).map(([name, drugs]) => ({
      name,
      drugs,
      parentCategoryId: category.id
    }))
  )
)
const drugs = withIds(
  subcategories.flatMap(({ id, drugs }) =>
    drugs.map(([name, ...texts]) => ({ name, texts, subcategoryId: id }))
  )
)

const matchesSearch = (name: string, searchText: string) =>
  name.includes(searchText) || pinyinInitials(name).toLowerCase().includes(searchText)

export default defineActions({
  'API_GongYongYW.svc': {
    GetYongYaoSMFLDL: () => categories.map(({ id, name }) => ({ FenLeiDLID: id, FenLeiDLMC: name })),

    GetYongYaoSMFLXL: ({ FenLeiDLID }) =>
      subcategories
        .filter(({ parentCategoryId: categoryId }) => categoryId === String(FenLeiDLID))
        .map(({ id, name }) => ({ FenLeiXLID: id, FenLeiXLMC: name })),

    GetYaoPinList: ({ FenLeiXLID, PinYinMa }): DrugListRow[] =>
      drugs
        .filter(({ name, subcategoryId }) =>
          PinYinMa ? matchesSearch(name, PinYinMa) : subcategoryId === String(FenLeiXLID)
        )
        .map(({ id, name, texts }) => ({
          YaoPinID: id,
          YaoPinMC: name,
          YaoPinCD: `${texts[0]}&nbsp; 禾丰制药`
        })),

    GetYaoPinXQ: ({ YaoPinID }): DrugDetailEntry[] => [
      ...findOrRefuse(drugs, YaoPinID, '药品不存在').texts.map((Value, index) => ({
        Key: drugHeadings[index],
        Value
      })),
      { Key: '说明', Value: '示例内容，用药以药品说明书为准。' }
    ]
  }
})
