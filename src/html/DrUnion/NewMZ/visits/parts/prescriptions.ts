import { plainNumberText, bracketPartOf, type BracketPart } from '@/kit/record/orders'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { PrescribedDrug } from '@/script/rows/visitViewer'
import { valueWithUnit } from '@/script/values'

interface Prescription {
  /** The first drug, which has the prescription's type and category. */
  firstDrug: PrescribedDrug
  lines: { name: string; amount: string; usage: string; bracketPart: BracketPart }[]
}

const amountText = (amount: ServiceValue, unit: ServiceValue) => valueWithUnit(plainNumberText(amount), unit)
const isSameGroup = (one?: PrescribedDrug, other?: PrescribedDrug) =>
  !!other && equals(one?.ZuHao, other.ZuHao)

function toPrescription(drugs: PrescribedDrug[]): Prescription {
  const isHerbal = equals(drugs[0].ChuFangLXID, 4)
  const lines = drugs.map((drug, index) => {
    const dose = asText(drug.JiLiang) && `每次${amountText(drug.JiLiang, drug.JiLiangDW)}`
    const usageParts = isHerbal
      ? [amountText(drug.TieShu, '贴')]
      : [drug.GeiYaoFS, drug.ShiYongPC, plainNumberText(drug.YongYaoTS)]
    return {
      name: isHerbal ? asText(drug.YaoPinMC) : `${asText(drug.YaoPinMC)} ${asText(drug.GuiGe)}`,
      amount: amountText(drug.ShuLiang, drug.BaoZhuangDW),
      usage: [dose, ...usageParts].map(asText).filter(Boolean).join('/'),
      bracketPart: isHerbal ? undefined : bracketPartOf(drugs, index, isSameGroup)
    }
  })
  return { firstDrug: drugs[0], lines }
}

/** A new prescription begins where `ChuFangID` changes. */
export function toPrescriptions(drugs: PrescribedDrug[]): Prescription[] {
  const drugsByPrescription: PrescribedDrug[][] = []
  for (const drug of drugs) {
    const currentDrugs = drugsByPrescription.at(-1)
    if (currentDrugs && equals(currentDrugs[0].ChuFangID, drug.ChuFangID)) currentDrugs.push(drug)
    else drugsByPrescription.push([drug])
  }
  return drugsByPrescription.map(toPrescription)
}
