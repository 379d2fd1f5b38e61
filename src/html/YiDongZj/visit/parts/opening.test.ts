import { expect, test } from 'vitest'
import { hasOwnChanges, newVisitOf, recordedVisitOf } from './opening'
import { recordOf, type Draft } from './record'

const appointment = { DangQianZT: 2, GuoMinShi: '青霉素' }
const recordedVisit = recordedVisitOf(recordOf({ yiShengJZP: { ChuLiYJ: '休息' } }), appointment)
const withOtherNote = { ...recordedVisit.phoneRecord, P: { ChuLiYJ: '多饮水' } }
const earlierVisit = { yiShengJZE: { JianYanDList: [{ JianYanList: [{ YiLiaoMC: '血常规' }] }] } }
const repeatVisit = newVisitOf(earlierVisit, { JieZhenUID: 'now', KaiDanYSID: 'me' }, appointment)

test.each<[string, boolean, Draft, Partial<Draft>]>([
  ['is as the visit opens', false, recordedVisit, {}],
  ['has another note', true, recordedVisit, { phoneRecord: withOtherNote }],
  ['is as last read', false, recordedVisit, { phoneRecord: withOtherNote, before: withOtherNote }],
  [
    'is as last read before a finish without an answer',
    true,
    recordedVisit,
    { phoneRecord: withOtherNote, before: withOtherNote, sent: recordedVisit.phoneRecord }
  ],
  ['has removed the self-report', true, recordedVisit, { phoneRecord: recordedVisit.before }],
  ['orders the earlier labs again', false, repeatVisit, {}],
  ['leaves the earlier labs out', false, repeatVisit, { phoneRecord: repeatVisit.before }]
])('a draft that %s has changes of its own: %s', (_, expected, visitWithoutDraft, draftFields) =>
  expect(hasOwnChanges({ ...visitWithoutDraft, ...draftFields }, visitWithoutDraft)).toBe(expected)
)
