import type { DrugDetailEntry, DrugListRow } from '../../../src/script/rows/reference'
import { pinyinInitials } from '../../pinyin'
import { defineActions } from '../../service'
import { drugHeadings, handbook } from '../../world/reference/data/drugs'
import { numbered, withId } from '../../world/reference/reading'

const categories = numbered(Object.keys(handbook).map(name => ({ name })))
const subcategories = numbered(
  categories.flatMap(category =>
    Object.entries(handbook[category.name]).map(([name, drugs]) => ({ name, drugs, category: category.id }))
  )
)
const drugs = numbered(
  subcategories.flatMap(({ id, drugs }) =>
    drugs.map(([name, ...texts]) => ({ name, texts, subcategory: id }))
  )
)

const fits = (name: string, key: string) =>
  name.includes(key) || pinyinInitials(name).toLowerCase().includes(key)

export default defineActions({
  'API_GongYongYW.svc': {
    GetYongYaoSMFLDL: () => categories.map(({ id, name }) => ({ FenLeiDLID: id, FenLeiDLMC: name })),

    GetYongYaoSMFLXL: ({ FenLeiDLID }) =>
      subcategories
        .filter(({ category }) => category === String(FenLeiDLID))
        .map(({ id, name }) => ({ FenLeiXLID: id, FenLeiXLMC: name })),

    GetYaoPinList: ({ FenLeiXLID, PinYinMa }): DrugListRow[] =>
      drugs
        .filter(({ name, subcategory }) =>
          PinYinMa ? fits(name, PinYinMa) : subcategory === String(FenLeiXLID)
        )
        .map(({ id, name, texts }) => ({
          YaoPinID: id,
          YaoPinMC: name,
          YaoPinCD: `${texts[0]}&nbsp; 禾丰制药`
        })),

    GetYaoPinXQ: ({ YaoPinID }): DrugDetailEntry[] => [
      ...withId(drugs, YaoPinID, '药品不存在').texts.map((Value, index) => ({
        Key: drugHeadings[index],
        Value
      })),
      { Key: '说明', Value: '示例内容，用药以药品说明书为准。' }
    ]
  }
})
