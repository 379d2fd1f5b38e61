import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import { isHerbal, isVoid, linesOf, validLinesOf, withTotalPrice } from '../../parts/prescription'
import { isSame, mapVersions, type Versions } from './compare'
import { mergeEntries } from './mergeEntries'

/** Splits a prescription into groups of drugs that are given together. `lines` are a group's unchanged lines. */
function drugGroupsOf(prescription: PrescriptionRecord) {
  const groupNumberOf = (line: PrescriptionItem) => (isHerbal(prescription) ? 1 : line.ChuFangZH)
  const validLines = validLinesOf(prescription)
  return [...new Set(validLines.map(groupNumberOf))].map(groupNumber => {
    const lines = validLines.filter(line => groupNumberOf(line) === groupNumber)
    return {
      ...prescription,
      sourcePrescription: prescription,
      lines,
      YiShengJZMXList: lines.map(line => ({ ...line, ChuFangZH: 1 }))
    }
  })
}

/** Joins the groups of each prescription again, so that the steps of a dose stay together and in order. */
function joinDrugGroups(drugGroups: ReturnType<typeof drugGroupsOf>): typeof drugGroups {
  return [...new Set(drugGroups.map(group => group.sourcePrescription))].map(whole => {
    const prescriptionGroups = drugGroups.filter(group => group.sourcePrescription === whole)
    return {
      ...prescriptionGroups[0],
      lines: prescriptionGroups.flatMap(group => group.lines),
      YiShengJZMXList: prescriptionGroups.flatMap((group, index) =>
        group.YiShengJZMXList.map(line => ({ ...line, ChuFangZH: index + 1 }))
      )
    }
  })
}

/** Solvents don't tell one infusion group from another: most have the same one. */
const solventPattern = /^((0\.9|5)%)?(氯化钠|葡萄糖|葡萄糖氯化钠|乳酸钠林格)注射液(?!.*\d0%)|^灭菌注射用水/

/** Ids and names that versions of a group share. One herb in common isn't enough: many prescriptions have that. */
function keysOfDrugGroup(group: PrescriptionRecord): ServiceValue[] {
  const lines = linesOf(group)
  if (isHerbal(group) && lines.length > 1) {
    const herbIds = lines.map(line => asText(line.YaoPinID)).toSorted()
    const herbPairs = herbIds.flatMap((one, index) =>
      herbIds.slice(index + 1).map(other => `${one}+${other}`)
    )
    // The prefix distinguishes the prescription's number from a drug's.
    return [equals(group.ChuFangID, '', 0) ? '' : `处方${group.ChuFangID}`, ...herbPairs]
  }
  const solventLines = lines.filter(line => solventPattern.test(asText(line.YaoPinMC)))
  const drugLines = lines.filter(line => !solventLines.includes(line))
  return [
    ...(drugLines.length ? drugLines : lines).flatMap(line => [line.YaoPinID, line.YaoPinMC]),
    // By the number of the solvent's line, an infusion group is recognised even if the drug in it has been removed.
    ...solventLines.map(({ YiShengJZMXID }) => (equals(YiShengJZMXID, '', 0) ? '' : `行${YiShengJZMXID}`))
  ]
}

/** Fields of a prescription that the hospital has yet to number. */
const unnumberedFields = { ChuFangID: '', ChuFangHM: '', YiShengJZMID: '', XiaoXiMa: '', YiShengZT: '0' }

/** Merges the groups of drugs. Each drug that is kept then returns to its prescription, the hospital's come first. */
export function mergePrescriptions(versions: Versions<PrescriptionRecord[]>): PrescriptionRecord[] {
  const { phone, hospital, previous } = versions
  const drugGroups = mapVersions(versions, list => list.flatMap(drugGroupsOf))
  const keptLines = mergeEntries(drugGroups, keysOfDrugGroup, joinDrugGroups).flatMap(group => group.lines)
  const hospitalPrescriptions = hospital.flatMap(prescription => {
    const lines = linesOf(prescription).filter(
      line => isVoid(prescription) || isVoid(line) || keptLines.includes(line)
    )
    if (lines.length === linesOf(prescription).length) return prescription
    return lines.length ? withTotalPrice({ ...prescription, YiShengJZMXList: lines }) : []
  })
  const isNumberIn = (list: PrescriptionRecord[], { ChuFangID }: PrescriptionRecord) =>
    !equals(ChuFangID, '', 0) && list.some(prescription => equals(prescription.ChuFangID, ChuFangID))
  const phonePrescriptions = phone.flatMap(prescription => {
    const lines = linesOf(prescription).filter(line => keptLines.includes(line))
    // At the hospital, this number may belong to other drugs by now, or to nothing.
    const isNumberLost =
      isNumberIn(hospitalPrescriptions, prescription) ||
      (isNumberIn(previous, prescription) && !isNumberIn(hospital, prescription))
    const numberFields = isNumberLost ? unnumberedFields : {}
    const YiShengJZMXList = lines.map(line => ({ ...line, ...numberFields, YiShengJZMXID: '' }))
    return lines.length ? withTotalPrice({ ...prescription, ...numberFields, YiShengJZMXList }) : []
  })
  return [...hospitalPrescriptions, ...phonePrescriptions]
}

/** Marks drugs that the hospital doesn't have yet as unchecked, because the hospital has changed something else. */
export function markUnchecked(
  prescriptions: PrescriptionRecord[],
  hospitalPrescriptions: PrescriptionRecord[]
): PrescriptionRecord[] {
  const hospitalLines = hospitalPrescriptions.flatMap(linesOf).map(line => ({ ...line, ChuFangZH: 0 }))
  const hospitalHasLine = (line: PrescriptionItem) =>
    hospitalLines.some(hospitalLine => isSame(hospitalLine, { ...line, ChuFangZH: 0 }))
  const withUncheckedNote = (line: PrescriptionItem) => ({
    ...line,
    notes: { ...line.notes, isUnchecked: true }
  })
  return prescriptions.map(prescription => ({
    ...prescription,
    YiShengJZMXList: linesOf(prescription).map(line =>
      hospitalHasLine(line) ? line : withUncheckedNote(line)
    )
  }))
}
