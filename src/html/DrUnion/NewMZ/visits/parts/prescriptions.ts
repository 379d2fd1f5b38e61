import { doseText, groupMark, type GroupMark } from '@/kit/record/orders'
import { asText, is, type Loose } from '@/script/loose'
import type { PrescribedDrug } from '@/script/rows/visitViewer'
import { valueWithUnit } from '@/script/values'

interface Prescription {
  /** The first drug, which has the prescription's type and category. */
  head: PrescribedDrug
  lines: { name: string; amount: string; usage: string; mark: GroupMark }[]
}

const counted = (amount: Loose, unit: Loose) => valueWithUnit(doseText(amount), unit)
const isSameGroup = (one?: PrescribedDrug, other?: PrescribedDrug) => !!other && is(one?.ZuHao, other.ZuHao)

function prescription(drugs: PrescribedDrug[]): Prescription {
  const isHerbal = is(drugs[0].ChuFangLXID, 4)
  const lines = drugs.map((drug, position) => {
    const dose = asText(drug.JiLiang) && `每次${counted(drug.JiLiang, drug.JiLiangDW)}`
    const how = isHerbal
      ? [counted(drug.TieShu, '贴')]
      : [drug.GeiYaoFS, drug.ShiYongPC, doseText(drug.YongYaoTS)]
    return {
      name: isHerbal ? asText(drug.YaoPinMC) : `${asText(drug.YaoPinMC)} ${asText(drug.GuiGe)}`,
      amount: counted(drug.ShuLiang, drug.BaoZhuangDW),
      usage: [dose, ...how].map(asText).filter(Boolean).join('/'),
      mark: isHerbal ? undefined : groupMark(drugs, position, isSameGroup)
    }
  })
  return { head: drugs[0], lines }
}

/** A new prescription begins where `ChuFangID` changes. */
export function prescriptions(drugs: PrescribedDrug[]): Prescription[] {
  const runs: PrescribedDrug[][] = []
  for (const drug of drugs) {
    const run = runs.at(-1)
    if (run && is(run[0].ChuFangID, drug.ChuFangID)) run.push(drug)
    else runs.push([drug])
  }
  return runs.map(prescription)
}
