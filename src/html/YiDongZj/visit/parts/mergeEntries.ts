import type { OrderItem } from '@/kit/orders/items'
import type { AnyOrder } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import { isSame, mapVersions, type Versions } from './compare'

// `mergeEntries`, at the end, finds the versions of each diagnosis, drug or order, and `mergeEntryVersions` chooses
// between them. Where that would lose or double an entry, the hospital's versions stay instead.

/** Joins lists that have an id or name in common. The joined list takes the place of the first. */
const joinOverlappingKeys = (keyLists: string[][]) =>
  keyLists.reduce<string[][]>((groups, keys) => {
    const [firstGroup, ...otherGroups] = groups.filter(group => group.some(key => keys.includes(key)))
    if (!firstGroup) return [...groups, keys]
    const joinedGroup = [firstGroup, ...otherGroups, keys].flat()
    return groups
      .filter(group => !otherGroups.includes(group))
      .map(group => (group === firstGroup ? joinedGroup : group))
  }, [])

export const itemsOf = ({ JianYanList, ZhiLiaoList, JianChaList }: AnyOrder): OrderItem[] =>
  [JianYanList, ZhiLiaoList, JianChaList].flatMap(list => list || [])
export const hasPaidPart = (entry?: object) => !!entry && [entry, ...itemsOf(entry)].some(isCharged)

/** Finds in `list` what each of `previousEntries` has become, in the same order. `addedEntries` is the rest of it. */
function matchVersions<Entry extends { ChuFangID?: ServiceValue }>(list: Entry[], previousEntries: Entry[]) {
  const versions: (Entry | undefined)[] = []
  const unmatchedEntries = [...list]
  const hasSamePrescriptionId = (entry: Entry, previousEntry: Entry) =>
    asText(entry.ChuFangID) === asText(previousEntry.ChuFangID)
  const isUnchanged = (entry: Entry, previousEntry: Entry) =>
    hasSamePrescriptionId(entry, previousEntry) && isSame(entry, previousEntry)
  // The surest match comes first: two things may be alike, and a hospital may number all of them anew.
  for (const isMatch of [isUnchanged, hasSamePrescriptionId, isSame, () => true])
    previousEntries.forEach((previousEntry, index) => {
      if (versions[index]) return
      const matchIndex = unmatchedEntries.findIndex(entry => isMatch(entry, previousEntry))
      if (matchIndex >= 0) versions[index] = unmatchedEntries.splice(matchIndex, 1)[0]
    })
  return { versions, addedEntries: unmatchedEntries }
}

/** Whether the hospital has changed the entry, it is or was paid for, or phone and hospital have made the same of it. */
const comesFromHospital = ({ phone, hospital, previous }: Versions<object | undefined>) =>
  !isSame(hospital, previous) || hasPaidPart(previous) || hasPaidPart(hospital) || isSame(phone, hospital)

/**
 * Whether something new on the phone may replace the entry, as when a dose was split in two: the hospital has changed
 * the entry, or the phone one that is paid for.
 */
const mayBeReplacedOnPhone = ({ phone, hospital, previous }: Versions<object | undefined>) =>
  hasPaidPart(hospital ?? previous)
    ? !isSame(phone, previous) && !isSame(phone, hospital)
    : !isSame(hospital, previous)

/** Merges things with a common id or name, such as all prescriptions of a drug, one by one. */
function mergeEntryVersions<Entry extends object>(
  versions: Versions<Entry[]>,
  joinEntries: (entries: Entry[]) => Entry[]
): Entry[] {
  const { phone, hospital, previous } = mapVersions(versions, joinEntries)
  if (isSame(phone, previous)) return hospital
  if (isSame(hospital, previous) && ![...hospital, ...previous].some(hasPaidPart)) return phone
  const [phoneMatches, hospitalMatches] = [phone, hospital].map(list => matchVersions(list, previous))
  // The hospital may have added a step to a tapered dose. Without it, the other steps would mean something else.
  if (hospitalMatches.addedEntries.length || versions.hospital.length > versions.previous.length)
    return hospital
  const knownEntries = previous.map((previousEntry, index) => ({
    phone: phoneMatches.versions[index],
    hospital: hospitalMatches.versions[index],
    previous: previousEntry
  }))
  const mergedEntries = knownEntries.flatMap(
    entry => (comesFromHospital(entry) ? entry.hospital : entry.phone) ?? []
  )
  // What is new on the phone may replace what the hospital has changed, or a part of what is paid for.
  return knownEntries.some(mayBeReplacedOnPhone)
    ? mergedEntries
    : [...mergedEntries, ...phoneMatches.addedEntries]
}

/**
 * Whether `mergedEntries` has an id or name more often than phone and hospital, or lacks one that the hospital has and
 * the phone too, unpaid.
 */
function hasMiscountedKey<Entry extends object>(
  mergedEntries: Entry[],
  { phone, hospital }: Versions<Entry[]>,
  keyTextsOf: (entry: Entry) => string[]
) {
  const unpaidEntries = phone.filter(entry => !hasPaidPart(entry))
  const [mergedKeys, phoneKeys, hospitalKeys, unpaidKeys] = [
    mergedEntries,
    phone,
    hospital,
    unpaidEntries
  ].map(list => list.flatMap(keyTextsOf))
  const countKey = (list: string[], key: string) => list.filter(one => one === key).length
  const isDoubled = (key: string) =>
    countKey(mergedKeys, key) > Math.max(countKey(phoneKeys, key), countKey(hospitalKeys, key))
  const isLost = (key: string) => !mergedKeys.includes(key) && unpaidKeys.includes(key)
  return mergedKeys.some(isDoubled) || hospitalKeys.some(isLost)
}

/** The drug lines of prescriptions, without their groups, so that a line stays the same when it is moved. */
const ungroupedLinesOf = (prescriptions: Partial<PrescriptionRecord>[]) =>
  prescriptions
    .flatMap(prescription => prescription.YiShengJZMXList ?? [])
    .map(line => ({ ...line, ChuFangZH: 1 }))

/** Whether `mergedEntries` has lost or doubled a drug that was moved to another infusion group or prescription. */
function hasMiscountedLine<Entry extends object>(
  mergedEntries: Entry[],
  { phone, hospital, previous }: Versions<Entry[]>
) {
  const lineLists = [mergedEntries, phone, hospital, previous].map(ungroupedLinesOf)
  const countInEach = (isCounted: (line: PrescriptionItem) => boolean) =>
    lineLists.map(list => list.filter(isCounted).length)
  return lineLists.flat().some(line => {
    const [mergedCount, phoneCount, hospitalCount, previousCount] = countInEach(other => isSame(other, line))
    const isDoubled = mergedCount > Math.max(phoneCount, hospitalCount)
    // A drug that the hospital has stopped must not be ordered again because the phone has moved it.
    const isOrderedAgain =
      mergedCount > hospitalCount && hospitalCount < previousCount && phoneCount <= previousCount
    // If the drug still has all its lines, none is lost: one line may have got the former dose of another.
    const [mergedDrugCount, ...otherDrugCounts] = countInEach(other => equals(other.YaoPinID, line.YaoPinID))
    const isLost =
      mergedCount < Math.min(phoneCount, hospitalCount) &&
      phoneCount >= previousCount &&
      mergedDrugCount < Math.max(...otherDrugCounts)
    return isDoubled || isOrderedAgain || isLost
  })
}

/** Merges lists where a common id or name marks versions of one thing. `joinEntries` joins what is chosen together. */
export function mergeEntries<Entry extends object>(
  versions: Versions<Entry[]>,
  keysOf: (entry: Entry) => ServiceValue[],
  joinEntries = (entries: Entry[]) => entries
): Entry[] {
  const keyTextsOf = (entry: Entry) =>
    keysOf(entry)
      .filter(key => !equals(key, '', 0))
      .map(asText)
  const { phone: phoneEntries, hospital: hospitalEntries, previous: previousEntries } = versions
  // The first diagnosis is the main one. It comes from the phone, unless the hospital has changed it.
  const rankedEntries = isSame(hospitalEntries[0], previousEntries[0])
    ? [...phoneEntries, ...hospitalEntries]
    : [...hospitalEntries, ...phoneEntries]
  return joinOverlappingKeys([...rankedEntries, ...previousEntries].map(keyTextsOf)).flatMap(keys => {
    const hasKey = (entry: Entry) => keyTextsOf(entry).some(key => keys.includes(key))
    const entryVersions = mapVersions(versions, list => list.filter(hasKey))
    const mergedEntries = mergeEntryVersions(entryVersions, joinEntries)
    const isMiscounted =
      hasMiscountedKey(mergedEntries, entryVersions, keyTextsOf) ||
      hasMiscountedLine(mergedEntries, entryVersions)
    return isMiscounted ? entryVersions.hospital : mergedEntries
  })
}
