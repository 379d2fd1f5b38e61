import { expect, test } from 'vitest'
import type { Section } from '@/kit/visit/visitSections'
import type { PrescriptionRecord } from '@/script/rows/visit'
import { differences, tidied } from './compare'
import { merged } from './merge'
import { recordOf } from './record'
import { wordsOf } from './words'

/** "5 10" are two prescriptions of 5 and 10 mg; "5#" has the hospital's number and state, "5$" is also paid for. */
const visit = (doses: string) =>
  recordOf({
    yiShengJZMList: doses.split(' ').map((dose): PrescriptionRecord => ({
      ChuFangID: /[#$]/.test(dose) ? `7${parseFloat(dose)}` : '',
      YiShengZT: dose.includes('#') ? 1 : '0',
      ShouFeiSB: dose.includes('$') ? 1 : null,
      YiShengJZMXList: dose ? [{ YaoPinID: '8', YiCiJL: parseFloat(dose) }] : []
    }))
  })

const dosesOf = (list?: PrescriptionRecord[]) =>
  list
    ?.flatMap(({ ChuFangID, ShouFeiSB, YiShengJZMXList }) =>
      YiShengJZMXList.map(line => `${line.YiCiJL}${ShouFeiSB ? '$' : ChuFangID ? '#' : ''}`)
    )
    .join(' ')

test.each([
  // What the phone had read, what it says now, whether the doctor has changed that, and what the hospital has by now.
  ['5#', '2.5#', ['M'], '5#', { M: '2.5#' }],
  ['5#', '5#', [], '2.5#', { M: '2.5#' }],
  ['5#', '5#', [], '', { M: '' }],
  ['5#', '10#', ['M'], '2.5#', { M: '2.5#', both: '10#' }],
  // Taken over from an earlier visit.
  ['', '5', [], '', { M: '5' }],
  ['', '5', [], '2.5#', { M: '2.5#' }],
  // A finish has counted, but its answer was lost.
  ['', '5 10', ['M'], '5# 10#', { M: '5# 10#' }],
  ['', '5 10', ['M'], '5#', { M: '5#', both: '5# 10' }],
  // A hospital may answer the newest first.
  ['', '5 10', ['M'], '10# 5#', { M: '5# 10#' }],
  ['5# 10#', '5# 10#', [], '10# 5#', { M: '5# 10#' }],
  // Paid for meanwhile.
  ['5#', '5# 10', ['M'], '5$', { M: '5$ 10' }],
  ['5#', '10#', ['M'], '5$', { M: '5$', lost: ['M'] }],
  // A draft of an earlier version.
  [undefined, '5', ['M'], '', { M: '5' }],
  [undefined, '5', ['M'], '2.5#', { M: '2.5#', both: '5' }]
] as const)('doses of %j that are %j on the phone, %j changed, and %j at the hospital: %j', (...row) => {
  const [held, phone, changed, saved, expected] = row
  const draft = { record: visit(phone), changed: [...changed], held: held === undefined ? held : visit(held) }
  const { record, both, lost } = merged(draft, visit(saved), {})
  const result = { M: dosesOf(record.M), both: dosesOf(both.M), lost }
  expect(result).toEqual({ both: undefined, lost: [], ...expected })
})

const labs = (...names: string[]) => names.map(YiLiaoXH => ({ JianYanList: [{ YiLiaoXH }] }))

test('texts and orders are merged one by one, and only what both have changed is in question', () => {
  const said = { JiaZuShi: '哮喘', TiZhong: 60 }
  const held = recordOf({
    yiShengJZS: { ...said, ZhuSu: '咳嗽', TiZhong: 605 },
    yiShengJZE: { JianYanDList: labs('1') }
  })
  const saved = recordOf({
    yiShengJZS: {
      ZhuSu: '咳嗽',
      TiWen: 38.5,
      GuoMinShi: '青霉素',
      JiaZuShi: null,
      TiZhong: null,
      YiShengJZSID: 7
    },
    yiShengJZE: { JianYanDList: labs('1', '2') }
  })
  const record = {
    ...held,
    S: { ...held.S, ZhuSu: '咳嗽三天' },
    E: { ...held.E, JianChaD: { JianChaList: [{ XiangMuID: 3 }] } }
  }
  const changed: Section[] = ['S', 'E']
  expect(merged({ record, changed, held }, saved, said)).toMatchObject({
    record: {
      S: {
        ZhuSu: '咳嗽三天',
        TiWen: 38.5,
        GuoMinShi: '青霉素',
        JiaZuShi: '哮喘',
        TiZhong: '',
        YiShengJZSID: 7
      },
      E: { JianChaD: { JianChaList: [{ XiangMuID: 3 }] }, JianYanDList: labs('1', '2') }
    },
    both: {},
    lost: []
  })
  record.S = { ...record.S, GuoMinShi: '海鲜' }
  const { both, ...result } = merged({ record, changed, held }, saved, said)
  expect(result.record.S).toMatchObject({ ZhuSu: '咳嗽三天', TiWen: 38.5, GuoMinShi: '青霉素' })
  expect(both.S).toMatchObject({ ZhuSu: '咳嗽三天', TiWen: 38.5, GuoMinShi: '海鲜' })
  expect(wordsOf('S', both.S, result.record.S)).toBe('过敏史：海鲜')
})

test.each([80, 95])('no blood pressure is put together from two measurements: 150/%i, 130/95', own => {
  const measured = (ShouSuoYa: number, ShuZhangYa: number) =>
    recordOf({ yiShengJZS: { ShouSuoYa, ShuZhangYa } })
  const draft = { record: measured(150, own), changed: ['S'] as Section[], held: measured(130, 80) }
  const { record, both } = merged(draft, measured(130, 95), {})
  expect([record.S, both.S]).toMatchObject([measured(130, 95).S, measured(150, own).S])
})

const herbs = (usage: object) => ({
  yiShengJZMList: [{ ChuFangLX: 4, ZhongYaoTS: 7, ...usage, YiShengJZMXList: [{ YaoPinID: 8 }] }]
})
const infusion = (choice: object) => ({
  yiShengJZMList: [
    {
      ChuFangLX: 1,
      YiShengJZMXList: [
        { YaoPinID: 1, YaoPinMC: '氯化钠注射液', ChuFangZH: 1 },
        { YaoPinID: 2, YaoPinMC: '氯化钾注射液', ChuFangZH: 1, ...choice }
      ]
    }
  ]
})
const exam = (choice: object) => ({
  yiShengJZE: { JianChaD: { ...choice, JianChaList: [{ XiangMuID: 3 }] } }
})
const lab = (choice: object) => ({
  yiShengJZE: { JianYanDList: [{ JianYanList: [{ YiLiaoXH: 1, ...choice }] }] }
})
const treatment = (ShuLiang: number) => ({
  yiShengJZE: { ZhiLiaoDList: [{ ZhiLiaoList: [{ YiLiaoXH: 2, ShuLiang }] }] }
})

test.each([
  [
    'M',
    herbs({ ChuFangLB: '1', ChuFangLBMC: '普通处方' }),
    herbs({ ChuFangLB: '2', ChuFangLBMC: '急诊处方' })
  ],
  ['M', herbs({ DaiJianBZ: '1' }), herbs({ DaiJianBZ: '0' })],
  ['M', herbs({ YaoPinTSFFID: 1, YaoPinTSFFMC: '水煎服' }), herbs({ YaoPinTSFFID: 2, YaoPinTSFFMC: '外用' })],
  ['M', infusion({ YaoPinJGID: 3, YaoPinGG: '1g' }), infusion({ YaoPinJGID: 4, YaoPinGG: '1.5g' })],
  ['M', infusion({ ZhuSheCS: 3 }), infusion({ ZhuSheCS: 6 })],
  ['M', infusion({ ChuFangZH: 1 }), infusion({ ChuFangZH: 2 })],
  ['E', exam({ JiaoPianF: null }), exam({ JiaoPianF: '0' })],
  ['E', lab({ ZiFuBL: null }), lab({ ZiFuBL: 0 })],
  ['E', lab({ YangBenLX: 1, YangBenLXMC: '血清' }), lab({ YangBenLX: 2, YangBenLXMC: '全血' })],
  ['E', treatment(3), treatment(30)]
] as const)('in %s one choice alone is a difference, and is shown: %j, %j', (name, first, second) => {
  const [one, other] = [tidied(recordOf(first)), tidied(recordOf(second))]
  expect(differences(one, other)).toEqual([name])
  expect(wordsOf(name, one[name], other[name])).not.toBe(wordsOf(name, other[name], one[name]))
})

test.each([
  ['5 10', '5 2.5', ' 每次10；其余相同'],
  ['5', '5 10', '无；其余相同'],
  ['5 5', '5', ' 每次5；其余相同'],
  ['5 10', '2.5', ' 每次5； 每次10'],
  ['5 10', '10 5', ' 每次5； 每次10']
])('of %j beside %j the doctor is told %j', (doses, others, words) =>
  expect(wordsOf('M', visit(doses).M, visit(others).M)).toBe(words)
)

test('the question shows which diagnosis is the main one', () => {
  const [one, other] = ['感冒 高血压', '糖尿病 感冒 高血压'].map(
    names => recordOf({ yiShengJZAList: names.split(' ').map(ZhenDuanMC => ({ ZhenDuanMC })) }).A
  )
  expect(wordsOf('A', other, one)).toBe('糖尿病；感冒；高血压')
})

test('what a hospital adds or writes in another way is no difference', () => {
  const drugs = [
    { YaoPinID: 1, YaoPinJGID: 7, ChuFangZH: 7 },
    { YaoPinID: 2, ChuFangZH: 7, FuYiZID: 7, YiCiJL: '.5' }
  ]
  const said = recordOf({
    yiShengJZS: { TiWen: '36.50', GuoMinShi: '' },
    yiShengJZMList: [{ YiShengZT: '0', YiShengJZMXList: drugs }],
    yiShengJZE: { JianChaD: '' }
  })
  const saved = recordOf({
    yiShengJZS: { TiWen: 36.5, GuoMinShi: null, YiShengJZSID: 7 },
    yiShengJZAList: [],
    yiShengJZMList: [
      {
        YiShengZT: 1,
        YiShengJZMXList: drugs.map(drug => ({ ...drug, YiCiJL: drug.YiCiJL && 0.5, ChuFangZH: 1 }))
      },
      { ChuFangID: 8, ChuFangLB: '1', YiShengJZMXList: [] }
    ]
  })
  expect(differences(said, saved)).toEqual([])
  saved.M[0].YiShengJZMXList[1].YiCiJL = 5
  expect(differences(said, saved)).toEqual(['M'])
})
