import { describe, expect, test } from 'vitest'
import type { VitalSignSet } from '@/script/rows/signs'
import { init } from '../charts/engine'
import { lineOptions } from '../charts/lineChart'
import { minChartWidth, SIDE_ROOM } from '../charts/places'
import { scaleOptions } from '../charts/scales'
import { plainNumberText, bracketPartOf, orderTimeText, hasStopState } from './orders'
import { splitMarkupParagraphs, splitParagraphs } from './paragraphs'
import { periodsOf, vitalCharts } from './vitalSigns'

describe('orders', () => {
  test('every group of orders has its own bracket, and orders without a group number have none', () => {
    const orders = [7, '7', '7', '8', '8', '9', '', '', null, 0, 0].map(YiZhuZH => ({ YiZhuZH }))
    expect(orders.map((_, position) => bracketPartOf(orders, position) ?? '-').join(' ')).toBe(
      'top middle bottom top bottom - - - - - -'
    )
  })

  test.each([
    ['0.500', '0.5'],
    ['1.050', '1.05'],
    ['20.000', '20'],
    ['100', '100'],
    ['007', '7'],
    ['0', '0'],
    ['1,050.50', '1,050.5'],
    ['.75', '0.75'],
    ['0.5-1.5', '0.5-1.5'],
    ['8.0/6.0/10.0', '8.0/6.0/10.0'],
    [2.5, '2.5'],
    [null, '']
  ])('the dose %s reads "%s"', (dose, text) => expect(plainNumberText(dose)).toBe(text))

  test.each([
    [`/Date(${+new Date(2024, 2, 5, 14, 7)}+0800)/`, '03-05 14:07'],
    ['/Date(-2209017600000+0800)/', ''],
    ['1900-01-01 00:00', ''],
    ['2079-06-06 00:00', ''],
    [`/Date(${+new Date(9999, 11, 31)}+0800)/`, ''],
    [null, '']
  ])('the stop time %s reads "%s" in any time zone', (time, text) => expect(orderTimeText(time)).toBe(text))

  test.each([
    [{ TingZhiQK: '已停' }, 24, '未停 已停'],
    [{ TingZhiQK: '已停', YiZhuZTSM: '已撤销' }, 24, '已停'],
    [{ TingZhiQK: '已停' }, -24, '已停'],
    [{ TingZhiQK: '未停' }, 24, '未停 已停'],
    [{ TingZhiQK: '未停' }, 24 * 36_500, '未停'],
    [{}, 24, '未停 已停'],
    [{}, -24, '已停']
  ])('an order %j that stops in %i hours is found under %s', (order, hours, states) => {
    const TingZhiSJ = `/Date(${Date.now() + hours * 3_600_000}+0800)/`
    expect(['未停', '已停'].filter(state => hasStopState({ ...order, TingZhiSJ }, state)).join(' ')).toBe(
      states
    )
  })
})

describe('vital signs', () => {
  const TiWenList = [{ XShuZhi: Date.UTC(2024, 2, 1, 8) / 1000, ShuZhi: '36.8' }]
  const valuesOf = (set: VitalSignSet, name: string) =>
    vitalCharts({ TiWenList, ...set })[name]!.lines.map(line => [
      line.name,
      ...line.points.map(({ value, text }) => text ?? value)
    ])

  test.each([
    [1, '一周'],
    ['3', '一周二周三周'],
    ['6周', '一周二周三周全部'],
    [0, ''],
    [-1, ''],
    [null, '']
  ])('%s weeks offer "%s"', (weeks, titles) => {
    expect(
      periodsOf(weeks)
        .map(({ title }) => title)
        .join('')
    ).toBe(titles)
  })

  test('a list with readings makes a chart, also fluid output and ketone alone', () => {
    expect(vitalCharts({})).toEqual({})
    expect(Object.keys(vitalCharts({ XueYaList: TiWenList, XueTangList: TiWenList }))).toEqual([
      'XueTangList',
      'XueYaList'
    ])
    const charts = vitalCharts({ ZongChuLiangList: TiWenList, TangNiaoLTTList: TiWenList, XueTangList: null })
    expect(Object.keys(charts)).toEqual(['ZongRuLiangList', 'TangNiaoLXTList'])
    expect(charts.ZongRuLiangList!.subtitle).toBe('03-01 08时 ~ 03-01 08时')
  })

  test('a temperature keeps its clock time and its method, and an empty one is no 0 °C', () => {
    const temperatureAt = (hour: number, ShuZhi: string, CaiJiFS: string | number) => ({
      XShuZhi: String(Date.UTC(2024, 2, 1, hour) / 1000),
      ShuZhi,
      CaiJiFS
    })
    const chart = vitalCharts({
      TiWenList: [temperatureAt(8, '38.2', '3'), temperatureAt(12, ' ', 2), temperatureAt(23, '37', '9')]
    }).TiWenList!
    expect(chart.subtitle).toBe('03-01 08时 ~ 03-01 23时')
    expect(chart.lines[0]).toMatchObject({
      color: 'green',
      points: [{ value: 38.2, symbol: 'diamond' }, { value: undefined }, { value: 37 }]
    })
  })

  test('a temperature that is entered late is drawn at its own time, whichever order the list has', () => {
    const readingAt = (hour: number) => ({ XShuZhi: hour * 3600, ShuZhi: `${36 + hour / 10}` })
    for (const hours of [
      [2, 6, 10, 4],
      [4, 10, 6, 2]
    ]) {
      const readings = hours.map(readingAt)
      const signs = { TiWenList: readings, MaiBoList: readings }
      const drawnValues = valuesOf(signs, 'TiWenList')
      expect(drawnValues.map(([, ...values]) => values)).toEqual(Array(2).fill([36.2, 36.4, 36.6, 37]))
      expect(vitalCharts(signs).TiWenList!.subtitle).toBe('01-01 02时 ~ 01-01 10时')
    }
  })

  function textsIn(drawing: ReturnType<typeof init>) {
    const labels = drawing.renderToSVGString().matchAll(/<text([^>]*)>([^<]*)/g)
    return Array.from(labels, ([, attributes = '', text = '']) => {
      const [, x = 0] = / x="(\S+)"/.exec(attributes) ?? []
      const [, y = 0] = / y="(\S+)"/.exec(attributes) ?? []
      const [, left, top] = /translate\((\S+) (\S+)\)/.exec(attributes)!
      const [, colour] = /fill="(\S+)"/.exec(attributes)!
      return { text, colour, x: Number(left) + Number(x), y: Number(top) + Number(y) }
    })
  }

  /** The labels of a drawn chart, and where its points lie. */
  function drawChart(set: VitalSignSet, name = 'TiWenList', screenWidth = 375) {
    const chart = vitalCharts(set)[name]!
    const width = Math.max(screenWidth - 70, minChartWidth(chart))
    const [scaleDrawing, lineDrawing] = [screenWidth, width].map(width =>
      init(null, null, { ssr: true, renderer: 'svg', width, height: 300 })
    )
    scaleDrawing!.setOption(scaleOptions(chart))
    lineDrawing!.setOption(lineOptions(chart))
    const labels = [scaleDrawing!, lineDrawing!].flatMap(textsIn)
    const points = chart.lines.map((line, seriesIndex) =>
      line.points.map(({ time, value }) => {
        const [x = NaN, y = NaN] = lineDrawing!.convertToPixel({ seriesIndex }, [time!, value!]) as number[]
        return { x, y, value }
      })
    )
    scaleDrawing!.dispose()
    lineDrawing!.dispose()
    return { labels, points, width }
  }
  const drawnLabels = (...args: Parameters<typeof drawChart>) => drawChart(...args).labels
  const drawnTexts = (...args: Parameters<typeof drawnLabels>) => drawnLabels(...args).map(({ text }) => text)

  const inHours = (hours: number[], values: (string | number)[]) =>
    values.map((value, index) => ({
      ShuZhi: String(value),
      XShuZhi: Date.UTC(2024, 2, 1, 8 + hours[index]!) / 1000
    }))
  const onDays = (...values: number[]) =>
    values.map((value, index) => ({ ShuZhi: String(value), XShuZhi: `03-0${index + 1}` }))
  const every4Hours = [0, 4, 8, 12, 16, 20, 24, 28]
  const twiceADay = [0, 8, 24, 32, 48, 56, 72, 80]

  test.each<[string, keyof VitalSignSet, VitalSignSet]>([
    [
      'temperature and pulse cross',
      'TiWenList',
      {
        TiWenList: inHours(every4Hours, [36.5, 37.2, 38.4, 39.1, 39.6, 38.8, 37, 36.8]),
        MaiBoList: inHours(every4Hours, [76, 98, 151, 170, 192, 152, 140, 90])
      }
    ],
    [
      'a fast pulse is measured twice a day',
      'TiWenList',
      {
        TiWenList: inHours(twiceADay, [38.8, 39.8, 38.2, 38.3, 39.9, 38.7, 37.9, 39.6]),
        MaiBoList: inHours(twiceADay, [152, 170, 128, 166, 157, 131, 175, 143])
      }
    ],
    [
      'ketone falls with glucose',
      'TangNiaoLXTList',
      { TangNiaoLXTList: onDays(22.1, 18.3, 14.2, 9.8, 7.1), TangNiaoLTTList: onDays(5.2, 4.1, 3, 1.6, 0.6) }
    ],
    [
      'a pressure can hardly be measured',
      'XueYaList',
      { XueYaList: ['70,测不出', '58,54', '0,拒测'].map(ShuZhi => ({ ShuZhi, XShuZhi: '03.01 08' })) }
    ]
  ])('where %s, every value has its own number in the colour of its line', (_, name, set) => {
    const labels = drawnLabels(set, name)
    // The scales' numbers come first in the drawing.
    const lines = vitalCharts(set)[name]!.lines.map(({ points }) =>
      points.map(({ value, text = String(value) }) => labels.findLast(label => label.text === text))
    )
    expect(lines.flat()).not.toContain(undefined)
    expect(lines.map(line => new Set(line.map(label => label!.colour)).size)).toEqual([1, 1])
    expect(lines[0]![0]!.colour).not.toBe(lines[1]![0]!.colour)
    for (const label of lines.flat()) {
      const nearbyLabels = lines
        .flat()
        .filter(other => Math.hypot(other!.x - label!.x, other!.y - label!.y) < 9)
      expect(nearbyLabels).toEqual([label])
      expect(label!.y).toBeLessThan(258)
    }
  })

  const week = Array.from({ length: 42 }, (_, index) => 4 * index)
  const fever = inHours(
    week,
    week.map(hour => 36.5 + ((hour * 7) % 31) / 10)
  )

  test.each<[string, VitalSignSet, string]>([
    [
      'a pulse of 37 below steady temperatures',
      {
        TiWenList: inHours(
          week,
          week.map(() => 36.5)
        ),
        MaiBoList: inHours(
          week,
          week.map(() => 37)
        )
      },
      '37 '.repeat(42)
    ],
    [
      'four pulses within an hour',
      {
        TiWenList: fever,
        MaiBoList: inHours([0, 80, 80.25, 80.5, 80.75, 164], [84, 150, 142, 128, 110, 88])
      },
      '84 150 110 88'
    ],
    [
      'hours of resuscitation',
      {
        TiWenList: fever,
        MaiBoList: inHours([0, 80, 81, 82, 83, 84, 164], [84, 101, 139, 176, 156, 91, 88])
      },
      '84 101 176 91 88'
    ]
  ])('%s: each number at its point, the highest and the lowest first', (_, set, numbers) => {
    const { labels, points, width } = drawChart(set)
    const pulseColour = '#3d7a00'
    const labelledPoints = points[1]!.filter(({ x, y, value }) =>
      labels.some(
        label =>
          label.colour === pulseColour &&
          label.text === String(value) &&
          Math.hypot(label.x - x, label.y - y) < 20
      )
    )
    expect(labelledPoints.map(({ value }) => value).join(' ')).toBe(numbers.trim())
    expect(labels.filter(({ colour }) => colour === pulseColour)).toHaveLength(labelledPoints.length)
    expect(width).toBeLessThan(4 * 375)
  })

  test('a single reading stands at its own time, and words at the time they were written', () => {
    expect(drawnTexts({ TiWenList, MaiBoList: [] })).toContain('03-01 08时')
    const XueTangList = ['HI', '>33.3', '5.6', '拒测'].map(ShuZhi => ({ XShuZhi: '03.01 08', ShuZhi }))
    expect(drawnTexts({ XueTangList }, 'XueTangList')).toEqual(
      expect.arrayContaining(['HI', '&gt;33.3', '5.6', '拒测'])
    )
  })

  const readingsAt = (...times: string[]) =>
    times.map((XShuZhi, index) => ({ XShuZhi, ShuZhi: ['36.5', '37.2', '38.4', ''][index] }))
  test.each([
    ['TiWenList', inHours(every4Hours, [36.5, 37.2, 38.4, ''])],
    ['XueTangList', readingsAt('12.31 14', '12.31 22', '01.01 06', '01.01 14')],
    ['HuXiList', readingsAt('9.9 22', '9.10 6', '9.10 14', '9.10 22')]
  ])('the newest reading of %s is marked as such, whichever order the list has', (name, readings) => {
    for (const list of [readings, readings.toReversed()]) {
      const labels = drawnLabels({ [name]: list }, name)
      const xPositions = ['最新', '38.4'].map(text => labels.findLast(label => label.text === text)?.x)
      expect(xPositions).toEqual([xPositions[1], expect.any(Number)])
    }
  })

  test('the titles of both scales keep apart in large type', () => {
    const [left, right] = drawnLabels({ TiWenList }, 'TiWenList', 375 / 1.3).filter(({ text }) =>
      /单位/.test(text)
    )
    expect(right!.x - left!.x).toBeGreaterThan(255)
  })

  test('two temperatures taken again within hours widen the chart no more than other readings', () => {
    const hours = [0, 8, 16, 24, 32, 33, 34, 40, 48, 56, 64, 72, 80, 88]
    const retaken = inHours(hours, Array(hours.length).fill(39))
    expect(minChartWidth(vitalCharts({ TiWenList: retaken }).TiWenList!)).toBe(
      30 * hours.length + 4 * SIDE_ROOM
    )
  })

  test('a scale takes in what lies beyond its usual ends, and keeps round numbers', () => {
    const { scales } = vitalCharts({ TiWenList, MaiBoList: [{ XShuZhi: 1, ShuZhi: 28 }] }).TiWenList!
    expect(scales[1]).toMatchObject({ min: 0, max: 200 })
  })

  test('the systolic pressure comes first', () => {
    const XueYaList = ['120,80', '96', '110/70'].map(ShuZhi => ({ XShuZhi: '03.01 08', ShuZhi }))
    expect(valuesOf({ XueYaList }, 'XueYaList')).toEqual([
      ['收缩压', 120, 96, 110],
      ['舒张压', 80, undefined, 70]
    ])
  })

  test('ketone stands at its own dates, and a second reading of a date hides none', () => {
    const readingOn = (XShuZhi: string, ShuZhi: string) => ({ XShuZhi, ShuZhi })
    const sheet = {
      TangNiaoLXTList: [
        readingOn('03-01', '9.1'),
        readingOn('03-02', '2.4'),
        readingOn('03-02', '6'),
        readingOn('03-03', 'HI')
      ],
      TangNiaoLTTList: [readingOn('03-03', '1.2')]
    }
    expect(valuesOf(sheet, 'TangNiaoLXTList')).toEqual([
      ['血糖', 9.1, 2.4, 6, 'HI'],
      ['酮体', undefined, undefined, undefined, 1.2]
    ])
  })

  test('a ketone of a day without glucose stands between the days around it, also over New Year', () => {
    const readingsOn = (...days: string[]) => days.map(XShuZhi => ({ XShuZhi, ShuZhi: '1' }))
    const { categories } = vitalCharts({
      TangNiaoLXTList: readingsOn('12-29', '12-31', '01-02'),
      TangNiaoLTTList: readingsOn('12-29', '12-30', '01-01', '01-03')
    }).TangNiaoLXTList!
    expect(categories).toEqual(['12-29', '12-30', '12-31', '01-01', '01-02', '01-03'])
  })
})

test('every line break of a report begins a paragraph', () => {
  expect(splitParagraphs(' 两肺清晰。\r\n心影不大。\r\n')).toEqual(['两肺清晰。', '心影不大。'])
  expect(splitParagraphs(null)).toEqual([])
  expect(splitMarkupParagraphs('<p class=a\r\nstyle="color:red">左侧</p>\r\nALT<ULN\r\nAST>3倍')).toEqual([
    '<p class=a style="color:red">左侧</p>',
    'ALT&lt;ULN',
    'AST>3倍'
  ])
})
