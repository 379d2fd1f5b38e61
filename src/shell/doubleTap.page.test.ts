import { h, reactive, ref } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { putFingerOn, keepTapping, untilPainted, showPage, stopClock, tapTwice } from '@/kit/testing'

/** The names of the tapped buttons, and the class of buttons that appear after a tap. */
const state = reactive({ taps: [] as string[], kind: '' })
beforeEach(() => {
  Object.assign(state, { taps: [], kind: '' })
  stopClock()
})

const button = (text: string, { key = text, width = 90, style = '', disabled = false } = {}) =>
  h(
    'button',
    {
      key,
      disabled,
      class: state.taps.length ? state.kind : '',
      onClick: () => state.taps.push(text),
      style: `width: ${width}px; height: 40px; ${style}`
    },
    text
  )
const line = (text: string, key: string | number, attributes = {}) =>
  h('div', { key, ...attributes }, [button('删除'), text])
const lines = () => ['头孢', '青霉素', '阿莫西林'].slice(state.taps.length)

const scenes = {
  stepper: () => [button('+'), state.taps.length],
  toggle: () => [button(state.taps.length % 2 ? '收起' : '展开', { key: 'toggle' })],
  wheel: () => [h('div', { class: 'van-picker-column' }, button(`${state.taps.length}`))],
  'a button that slides aside': () => [button('+', { style: `margin-left: ${state.taps.length * 20}px` })],
  keypad: () => [
    h('i', { style: 'display: inline-block; width: 30px' }),
    ['1', '2'].map(key => button(key, { width: 30 }))
  ],
  'another button': () => [state.taps.length ? button('取消预约') : button('预约')],
  'a choice': () => [
    state.taps.length
      ? button('提交')
      : h('input', {
          type: 'radio',
          onChange: () => state.taps.push('住院'),
          style: 'width: 90px; height: 40px'
        })
  ],
  'a button over it': () => [
    button('+', { style: 'position: absolute' }),
    state.taps.length ? button('+', { key: 'over', style: 'position: absolute' }) : undefined
  ],
  'the next of keyed lines': () => lines().map(text => line(text, text)),
  'the next of lines by position': () => lines().map((text, key) => line(text, key, { role: 'listitem' })),
  'a list below a menu': () => [
    button('张三', { style: 'position: absolute' }),
    state.taps.length ? undefined : button('内科', { style: 'position: absolute' })
  ]
}

async function showScene(scene: keyof typeof scenes) {
  showPage({ setup: () => () => h('div', { key: scene }, scenes[scene]()) })
  const target = screen.getByRole(scene === 'a choice' ? 'radio' : 'button').last()
  await expect.element(target).toBeVisible()
  await untilPainted(50)
  return scene.startsWith('the next') ? screen.getByRole('button').first().element() : target.element()
}

test.each<[keyof typeof scenes, string[]]>([
  ['stepper', ['+', '+']],
  ['toggle', ['展开', '收起']],
  ['wheel', ['0', '1']],
  ['a button that slides aside', ['+', '+']],
  ['another button', ['预约']],
  ['a choice', ['住院']],
  ['a button over it', ['+']],
  ['the next of keyed lines', ['删除']],
  ['the next of lines by position', ['删除']],
  ['a list below a menu', ['内科']]
])('a double tap on: %s', async (scene, taps) => {
  for (const pause of [150, 450]) {
    await tapTwice(await showScene(scene), pause)
    expect(state.taps.splice(0)).toEqual(taps)
  }
  if (taps.length > 1) return
  // A button that decides ignores the second tap also when it is farther away.
  state.kind = 'button'
  await tapTwice(await showScene(scene), 450, { dx: -80 })
  expect(state.taps).toEqual(taps)
})

test('a new button can be tapped after a while, and clicked by a mouse at once', async () => {
  await tapTwice(await showScene('another button'), 5000)
  expect(state.taps.splice(0)).toEqual(['预约', '取消预约'])
  await showScene('another button')
  for (let click = 0; click < 2; click++) await screen.getByRole('button').click()
  expect(state.taps).toEqual(['预约', '取消预约'])
})

const absoluteStyle = { style: 'position: absolute' }
const scrollDown = ({ currentTarget }: MouseEvent) => (currentTarget as Element).scrollTo(0, 40)
const hasTapped = () => state.taps.length > 0
const isAnswered = ref(false)
const answerLate = async () => {
  await untilPainted(700)
  isAnswered.value = true
}

test.each([
  {
    where: 'below a dialog',
    draw: () => [
      h('div', button('张三', absoluteStyle)),
      h('div', hasTapped() ? [] : button('确定', absoluteStyle))
    ],
    first: '确定',
    pause: 450
  },
  {
    where: 'below a frame that hides',
    draw: () => [
      h('div', button('张三', absoluteStyle)),
      h('div', { class: hasTapped() && 'covered' }, button('内科', absoluteStyle))
    ],
    first: '内科',
    pause: 450
  },
  {
    where: 'beside the digits of a keypad',
    draw: () => (hasTapped() ? h('div', { class: 'keypad' }, button('取消')) : button('天数')),
    first: '天数',
    pause: 450
  },
  {
    where: 'in a new window, beside its place',
    draw: () => [
      h('div', { class: 'window' }, button('模板')),
      hasTapped() && h('div', { class: 'window', style: 'padding-top: 30px' }, button('头晕'))
    ],
    first: '模板',
    pause: 250,
    dy: 28
  },
  {
    where: 'in a list that has come late, beside its place',
    draw: () => [
      h('div', { class: 'window' }, button('模板')),
      isAnswered.value && h('div', { class: 'window', style: 'padding-top: 30px' }, button('头晕'))
    ],
    first: '模板',
    pause: 50,
    dy: 28,
    meanwhile: answerLate
  },
  {
    where: 'in a page that scrolls by itself',
    draw: () =>
      h('div', { style: 'width: 90px; height: 40px; overflow: auto', onClick: scrollDown }, [
        button('行政'),
        button('通过')
      ]),
    first: '行政',
    pause: 450
  }
])('a second tap chooses nothing $where', async ({ draw, first, pause, ...tapOptions }) => {
  isAnswered.value = false
  showPage({ setup: () => draw })
  const target = screen.getByRole('button', { name: first })
  await expect.element(target).toBeVisible()
  await untilPainted(600)
  await tapTwice(target.element(), pause, tapOptions)
  expect(state.taps).toEqual([first])
})

const answers = {
  brought: () => button(isAnswered.value ? '同意' : '查看'),
  unlocked: () => (state.taps.length ? button('同意', { disabled: !isAnswered.value }) : button('查看'))
}

test.each(['brought', 'unlocked'] as const)(
  'a button that a late answer has %s can be tapped after half a second',
  async change => {
    const answer = async () => {
      await answerLate()
      await expect.element(screen.getByRole('button', { name: '同意' })).toBeEnabled()
    }
    for (const [pause, kind] of [
      [150, ''],
      [250, ''],
      [250, 'button'],
      [900, 'button']
    ] as const) {
      Object.assign(state, { taps: [], kind })
      isAnswered.value = false
      showPage({ setup: () => answers[change] })
      await expect.element(screen.getByRole('button')).toBeVisible()
      await tapTwice(screen.getByRole('button').element(), pause, { meanwhile: answer })
      expect(state.taps).toEqual(pause < 500 ? ['查看'] : ['查看', '同意'])
    }
  }
)

test.each<[string, () => Promise<unknown>]>([
  ['typed', () => userEvent.keyboard('tbjf')],
  ['tapped elsewhere', async () => (await putFingerOn(screen.getByRole('textbox'))).lift()]
])('a user who has %s since can tap a new button at once', async (_, act) => {
  isAnswered.value = false
  showPage({
    setup: () => () => [answers.brought(), h('input', { style: 'display: block; margin-top: 100px' })]
  })
  const meanwhile = async () => {
    // Focused by code, because a click would count as a tap elsewhere.
    ;(screen.getByRole('textbox').element() as HTMLElement).focus()
    await act()
    isAnswered.value = true
    await expect.element(screen.getByRole('button', { name: '同意' })).toBeVisible()
  }
  await tapTwice(await screen.getByRole('button').findElement(), 100, { meanwhile })
  expect(state.taps).toEqual(['查看', '同意'])
})

test('a user who keeps tapping decides on nothing new, but can go back through several windows', async () => {
  const nextButton = (attributes: object) => () =>
    h('div', [h(button(`${state.taps.length}`), { ...attributes, key: state.taps.length })])
  state.kind = 'button'
  showPage({ setup: () => nextButton({}) })
  await keepTapping(await screen.getByRole('button').findElement(), 9, 450)
  expect(state.taps.splice(0)).toEqual(['0'])
  state.kind = ''
  showPage({ setup: () => nextButton({ class: 'header-left' }) })
  await keepTapping(await screen.getByRole('button').findElement(), 4, 350)
  expect(state.taps).toHaveLength(4)
})

test.each([
  [200, ['数量']],
  [450, ['数量', '2', '确定']]
])('a number is typed as a whole or not at all, %i ms from tap to tap', async (pause, taps) => {
  const keys = () => ['1', '2', '确定'].map(key => button(key, { style: 'display: block; height: 20px' }))
  showPage({ setup: () => () => (hasTapped() ? h('div', { class: 'keypad keys' }, keys()) : button('数量')) })
  await keepTapping(await screen.getByRole('button').findElement(), 3, pause, 15)
  expect(state.taps).toEqual(taps)
})

const keypad = () =>
  h('div', { class: 'keypad' }, [
    h('i', { style: 'display: block; width: 90px; height: 40px' }, '天数'),
    h(
      'div',
      { class: 'keys' },
      ['1', '2', '8'].map(key => button(key, { style: 'display: block' }))
    ),
    h(button('确定'), { class: 'decides' })
  ])

/** Taps each named control at its time, in ms from `start`. */
async function tapInTime(start: number, ...taps: [string, number][]) {
  for (const [name, time] of taps) await (await putFingerOn(screen.getByText(name), start + time)).lift()
}

test('a double tap on the line that opens a keypad takes no digit from the number', async () => {
  showPage({ setup: () => () => (hasTapped() ? keypad() : button('天数')) })
  await tapInTime(Date.now(), ['天数', 0], ['天数', 200], ['2', 600], ['8', 1150])
  expect(state.taps).toEqual(['天数', '2', '8'])
})

test('a number whose first digit was touched before the keypad was there takes no second digit', async () => {
  const isOpen = ref(false)
  const form = () => h('i', { style: 'display: block; width: 90px; height: 120px' }, '表单')
  showPage({ setup: () => () => (isOpen.value ? keypad() : form()) })
  const start = Date.now()
  const { lift } = await putFingerOn(screen.getByText('表单'), start)
  isOpen.value = true
  await untilPainted()
  await lift()
  await tapInTime(start, ['8', 240])
  expect(state.taps).not.toEqual(['8'])
})

test('确定 that was tapped too soon counts when it is tapped again', async () => {
  showPage({ setup: () => keypad })
  await expect.element(screen.getByText('确定')).toBeVisible()
  await untilPainted(50)
  await tapInTime(Date.now(), ['8', 0], ['确定', 150], ['确定', 550])
  expect(state.taps).toEqual(['8', '确定'])
})

test('neighbouring keys are typed as fast as fingers go, also after a miss', async () => {
  const key = await showScene('keypad')
  await tapTwice(key, 60, { dx: -20 })
  expect(state.taps.splice(0)).toEqual(['2', '1'])
  await tapTwice(key.parentElement!.querySelector('i')!, 150, { dx: 20 })
  expect(state.taps).toEqual(['1'])
})

const byPosition = (_: string, index: number) => index
const byName = (name: string) => name

test.each<[string, (name: string, at: number) => string | number, string[], string[], string[]]>([
  ['is now the next patient', byPosition, ['张三', '李四'], ['李四'], []],
  ['has made room for a new patient', byName, ['张三', '李四'], ['王五', '张三', '李四'], []],
  ['has stayed', byName, ['张三', '李四'], ['张三', '王五'], ['张三']]
])('a list reloads under a finger, whose row %s', async (_, key, namesBefore, namesAfter, openedNames) => {
  const names = ref(namesBefore)
  const rowOf = (name: string, index: number) =>
    h('div', { key: key(name, index), role: 'listitem' }, button(name, { key: 'open' }))
  showPage({ setup: () => () => names.value.map(rowOf) })
  const { lift } = await putFingerOn(screen.getByRole('button', { name: namesBefore[0] }))
  names.value = [...namesAfter]
  await new Promise(requestAnimationFrame)
  await lift()
  await putFingerOn(screen.getByRole('button').last()).then(({ lift }) => lift())
  await expect.poll(() => state.taps).toEqual([...openedNames, namesAfter.at(-1)])
})

test('a button that slides in below a finger, or away from there, is not tapped', async () => {
  showPage({
    setup: () => () => [button('科室', absoluteStyle), button('危急值', { style: 'margin-left: 120px' })]
  })
  const [below, banner] = ['科室', '危急值'].map(name => screen.getByRole('button', { name }))
  await expect.element(banner).toBeVisible()
  await untilPainted(600)
  for (const [target, left] of [
    [below, '-120px'],
    [banner, '0']
  ] as const) {
    const { lift } = await putFingerOn(target)
    Object.assign((banner.element() as HTMLElement).style, { position: 'relative', left })
    await new Promise(requestAnimationFrame)
    await lift()
  }
  await new Promise(done => setTimeout(done, 100))
  expect(state.taps).toEqual([])
})

test.each([
  ['a double tap on a field', 0, '', -40],
  ['a double tap that has just missed it', 0, 'button', -10],
  ['a tap on the next field', 130, 'button', -40]
])('%s sends nothing that the keyboard moves there', async (_, dy, kind, move) => {
  const style = 'display: block; width: 90px; height: 40px'
  showPage({
    setup: () => () => [h('input', { style }), button('提交', { style: `${style}; margin-top: ${dy}px` })]
  })
  const field = await screen.getByRole('textbox').findElement()
  const submit = screen.getByRole('button').element() as HTMLElement
  submit.className = kind
  await untilPainted(600)
  const moverTo = (top: number) => () => (submit.style.translate = `0 ${top}px`)
  const meanwhile = async () => {
    moverTo(move)()
    visualViewport!.dispatchEvent(new Event('resize'))
    // An iPhone gives a near miss to the button; this browser doesn't, so the button is moved.
    addEventListener('pointerdown', moverTo(-40), { capture: true, once: true })
    addEventListener('click', moverTo(move), { capture: true, once: true })
  }
  await tapTwice(field, 250, { dy, meanwhile })
  expect(document.activeElement).toBe(submit)
  // An impatient third tap: the button has taken the focus from the field by now.
  await keepTapping(submit, 1, 0)
  expect(state.taps).toEqual([])
})

test('a button that the keyboard has not moved can be tapped at once', async () => {
  const style = 'display: block; width: 90px; height: 40px'
  showPage({ setup: () => () => [h('input', { style }), button('确定')] })
  const field = await screen.getByRole('textbox').findElement()
  screen.getByRole('button').element().classList.add('button')
  await untilPainted(600)
  const meanwhile = async () => void visualViewport!.dispatchEvent(new Event('resize'))
  await tapTwice(field, 450, { dy: 40, meanwhile })
  expect(state.taps).toEqual(['确定'])
})

test.each([
  ['a second tap beside the field sends nothing', '.beside', 0, -90, []],
  ['a second tap a little farther away sends nothing', '.beside', 30, -60, []],
  ['a user who has just ticked a choice can save', 'input', 150, 20, ['提交']]
])('while the keyboard closes, %s', async (_, tappedSelector, dy, move, taps) => {
  const isChoice = tappedSelector === 'input'
  const field = h('input', {
    type: isChoice ? 'radio' : 'text',
    style: 'display: block; width: 90px; height: 20px; margin: 0'
  })
  const beside = h('div', { class: 'beside', style: 'width: 90px; height: 100px' }, field)
  showPage({ setup: () => () => [beside, button('提交', { style: 'display: block; margin-top: 20px' })] })
  const submit = (await screen.getByRole('button').findElement()) as HTMLElement
  submit.classList.add('button')
  await untilPainted(600)
  const closeKeyboard = () => {
    submit.style.translate = `0 ${move}px`
    // The keyboard closes late, while the finger comes down again.
    if (!isChoice) vi.setSystemTime(Date.now() + 100)
    visualViewport!.dispatchEvent(new Event('resize'))
  }
  addEventListener('click', closeKeyboard, { once: true })
  await keepTapping(document.querySelector(tappedSelector)!, 2, isChoice ? 150 : 550, dy)
  expect(state.taps).toEqual(taps)
})

test('a question can be answered as soon as the keyboard has gone', async () => {
  state.kind = 'button'
  showPage({
    setup: () => () => [button('返回'), button('确定', { style: 'display: block; margin-top: 150px' })]
  })
  const back = await screen.getByRole('button', { name: '返回' }).findElement()
  await untilPainted(600)
  const meanwhile = async () => void visualViewport!.dispatchEvent(new Event('resize'))
  await tapTwice(back, 150, { dy: 190, meanwhile })
  expect(state.taps).toEqual(['返回', '确定'])
})

test.each([
  { kind: '', pause: 600, taps: ['关注', '关注'] },
  { kind: 'button', pause: 250, taps: ['关注'] },
  { kind: '', around: 'keys', pause: 250, taps: ['关注', '关注'] }
])(
  'a tap that has just missed a button counts as one that has hit it: $kind $around',
  async ({ kind, around, pause, taps }) => {
    state.kind = kind
    const scene = () => [h('p', { style: 'width: 90px' }, '张三'), button('关注')]
    showPage({ setup: () => () => h('div', { class: around }, scene()) })
    const { style } = (await screen.getByRole('button').findElement()) as HTMLElement
    await untilPainted(600)
    const start = Date.now()
    for (let count = 0; count < 2; count++) {
      const { lift } = await putFingerOn(screen.getByText('张三'), start + count * pause)
      // An iPhone gives a near miss to the button; this browser doesn't, so the button is moved.
      style.translate = '0 -50px'
      addEventListener('click', () => (style.translate = ''), { capture: true, once: true })
      await new Promise(requestAnimationFrame)
      await lift()
      await new Promise(requestAnimationFrame)
    }
    expect(state.taps).toEqual(taps)
  }
)
