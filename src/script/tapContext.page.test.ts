import { defineComponent, h, nextTick } from 'vue'
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { openHospital, type TestHospital } from '../../hospital/testing'
import { startShell } from '@/shell'
import { alert, confirm, dialogs, toast, toasts } from '@/shell/dialogs'
import { files } from '@/shell/files'
import { request } from '@/shell/http'
import { usePage, type Page } from '@/shell/page'
import { registerPages } from '@/shell/registry'
import { storage } from '@/shell/storage'
import { currentOrNewTap, currentContext, resumeContext } from '@/shell/tapContext'
import { closeWindowsAbove, closeWindow, openWindow, topWindow, windows } from '@/shell/windows'
import type { ActionKey } from './actions'
import { appService, useService, type PostOptions, type Service } from './api'
import { settings } from './settings'

let hospital: TestHospital
let page: Page | undefined
let service: Service
let steps: string[] = []
let onTap = async () => {}

const formPage = defineComponent(() => {
  page = usePage()
  service = useService()
  return () => [h('h1', '请假'), h('button', { onClick: () => onTap() }, '提交')]
})
const emptyPage = defineComponent(() => () => h('main'))
const windowNames = () => windows.map(window => window.name)
const open = (name: string, pageParam?: object) =>
  openWindow({ name, page: name, pageParam, animation: 'none' })

let app: ReturnType<typeof startShell>
beforeAll(async () => {
  hospital = await openHospital()
  settings.serviceAddress = `${hospital.address}service/`
  registerPages({ root: emptyPage, form: formPage, push: emptyPage, next: emptyPage, editor: emptyPage })
  app = startShell(document.body.appendChild(document.createElement('div')), { page: 'root' })
})
afterAll(() => app.unmount())
beforeEach(async () => {
  closeWindowsAbove('root')
  steps = []
  toasts.length = dialogs.length = 0
  await openForm()
})

async function openForm() {
  page = undefined
  open('form')
  await expect.poll(() => page?.element).toBeDefined()
}
/** Waits long enough for anything that might wrongly follow. */
const waitForLateSteps = () => new Promise(resolve => setTimeout(resolve, 100))

/** Taps a button that sends a request; `meanwhile` runs before the answer. */
async function tapAndAnswer(
  action: ActionKey,
  meanwhile: () => void,
  afterAnswer: () => unknown,
  sendRequest = () => service.post(action, {})
) {
  await hospital.hold(action)
  await hospital.answer(action, {}, 1)
  onTap = async () => {
    await sendRequest()
    steps.push('answer')
    await afterAnswer()
  }
  page!.element.querySelector('button')!.click()
  await expect.poll(() => hospital.calls(action)).not.toEqual([])
  meanwhile()
  await hospital.release(action, 0)
  await expect.poll(() => windows.some(({ pendingSaveCount: saves }) => saves)).toBe(false)
  await waitForLateSteps()
}
const finishForm = () => {
  toast('已提交')
  open('next', { patient: 1 })
  page!.closeWindow()
}

test('a save shows its message at once, but opens the next window only when its own is in front again', async () => {
  await tapAndAnswer('SaveBingLiYY', () => open('push'), finishForm)
  await expect.poll(() => toasts.map(({ title, text }) => [title, text])).toEqual([['请假', '已提交']])
  expect(windowNames()).toEqual(['root', 'form', 'push'])
  closeWindow('push')
  await expect.poll(windowNames).toEqual(['root', 'next'])
})

test.each([
  ['left', () => closeWindow('form'), ['root']],
  ['started afresh for somebody else', () => open('form', { patient: 2 }), ['root', 'form']]
])('a save whose page was %s shows its message and changes no windows', async (_, leave, expected) => {
  await tapAndAnswer('DeleteBingRenBZ', leave, finishForm)
  await expect.poll(() => toasts.map(({ title, text }) => [title, text])).toEqual([['请假', '已提交']])
  expect(windowNames()).toEqual(expected)
})

const isFormStep = true
test.each<[string, ActionKey, () => void, string[], PostOptions?]>([
  ['a save that the page says nothing about', 'SaveTiXing', () => {}, ['请假：已提交']],
  ['a step of a form', 'SaveBingLiXX', () => {}, ['请假：页面已关闭，没有保存'], { isFormStep }],
  ['the save of somebody who has signed out since', 'SaveKaoShi', () => storage.set('YongHuID', 'B'), []]
])('the message after a page was left, for %s', async (_, action, meanwhile, expected, options) => {
  const leave = () => {
    closeWindow('form')
    meanwhile()
  }
  const sendRequest = () => service.post(action, {}, options)
  await tapAndAnswer(action, leave, () => {}, sendRequest)
  const messages = () => [
    ...toasts.map(({ title, text }) => `${title}：${text}`),
    ...dialogs.map(({ text }) => text)
  ]
  await expect.poll(messages).toEqual(expected)
  expect(steps).toEqual(expected[0]?.includes('已提交') ? ['answer'] : [])
})

test.each([
  ['an upload', '请假：已上传', {}],
  ['what was uploaded for a form', '请假：页面已关闭，没有保存', { isFormStep }]
])('the message after a page was left, for %s', async (_, expected, options) => {
  await files.write('photo.jpg', new Blob(['photo']))
  const send = () => service.upload('UploadBingLi', { photo: files.toLocalPath('photo.jpg') }, [1], options)
  await tapAndAnswer(
    'UploadBingLi',
    () => closeWindow('form'),
    () => {},
    send
  )
  const messages = () => [
    ...toasts.map(({ title, text }) => `${title}：${text}`),
    ...dialogs.map(({ text }) => text)
  ]
  await expect.poll(messages).toEqual([expected])
})

test('late calls of a closed page do not affect the page that has its window now', async () => {
  const formerPage = page!
  open('form', { patient: 2 })
  await expect.poll(() => page !== formerPage && formerPage.closed).toBe(true)
  const [goBack, onEmailSent] = [vi.fn(), vi.fn()]
  page!.onBack(goBack)
  page!.onSameWindow('EmailSent', onEmailSent)
  formerPage.send('EmailSent')
  formerPage.showProgress()
  formerPage.onBack(() => {})
  formerPage.closeWindow()
  expect([windowNames(), topWindow().progress]).toEqual([['root', 'form'], undefined])
  await waitForLateSteps()
  expect(onEmailSent).not.toHaveBeenCalled()
  page!.goBack()
  expect(goBack).toHaveBeenCalledOnce()
})

test("a read's answer after a tap waits until its window is in front, and is dropped with its page", async () => {
  await tapAndAnswer('GetBingRenBZList', () => open('push'), finishForm)
  expect(steps).toEqual([])
  closeWindow('push')
  await expect.poll(windowNames).toEqual(['root', 'next'])

  await openForm()
  await tapAndAnswer('GetMDTList', () => open('push'), finishForm)
  closeWindow('form')
  closeWindow('push')
  await waitForLateSteps()
  expect([steps, windowNames()]).toEqual([['answer'], ['root', 'next']])
})

test('the answer of an outside service also waits until the window that asked is in front', async () => {
  onTap = async () => {
    await request({ url: 'data:,address' })
    open('next')
  }
  page!.element.querySelector('button')!.click()
  open('push')
  await waitForLateSteps()
  expect(windowNames()).toEqual(['root', 'form', 'push'])
  closeWindow('push')
  await expect.poll(windowNames).toEqual(['root', 'form', 'next'])
})

test('a page that loads by itself continues below another window, and opens nothing above it', async () => {
  await hospital.answer('GetMDTXQ', {}, 1)
  open('push')
  await service.post('GetMDTXQ')
  open('next')
  expect(topWindow().name).toBe('push')
  await waitForLateSteps()
  closeWindow('push')
  await expect.poll(() => topWindow().name).toBe('next')
})

test('requests of the app itself do not wait for a window, even after a tap', async () => {
  await hospital.hold('GetYongHuKS')
  await hospital.answer('GetYongHuKS', [], 1)
  let departments: unknown
  onTap = async () => (departments = await appService.post('GetYongHuKS'))
  page!.element.querySelector('button')!.click()
  await expect.poll(() => hospital.calls('GetYongHuKS')).toHaveLength(1)
  open('push')
  await hospital.release('GetYongHuKS', 0)
  await expect.poll(() => departments).toEqual([])
})

test.each([
  ['does not open a window that the user has visited since', { patient: 1 }, ['root']],
  ['opens its window if the user has visited that of another patient', { patient: 2 }, ['root', 'next']]
])('a late answer %s', async (_, pageParam, expected) => {
  const visit = () => {
    open('next', pageParam)
    closeWindow('next')
  }
  await tapAndAnswer('SaveTiXing', visit, finishForm)
  await expect.poll(windowNames).toEqual(expected)
})

test.each([
  ['the page', () => service],
  ['the app', () => appService]
])('a tap that is repeated while %s waits for an answer opens one window', async (_, getService) => {
  await hospital.hold('GetKaoShiJGList')
  await hospital.answer('GetKaoShiJGList', [], 2)
  onTap = async () => {
    await getService().post('GetKaoShiJGList')
    open('next', { patient: 3 })
  }
  const button = page!.element.querySelector('button')!
  button.click()
  button.click()
  await hospital.release('GetKaoShiJGList', 0)
  await expect.poll(windowNames).toEqual(['root', 'form', 'next'])
  await hospital.release('GetKaoShiJGList', 1)
  await waitForLateSteps()
  closeWindow('next')
  await waitForLateSteps()
  expect(windowNames()).toEqual(['root', 'form'])
})

test('an editor above the page also closes when a save of the page closes all windows', async () => {
  open('editor')
  await tapAndAnswer(
    'UpdateMDTSP',
    () => {},
    () => closeWindowsAbove('root')
  )
  expect(windowNames()).toEqual(['root'])
})

test('an open message names its window as soon as a push has opened another one', async () => {
  const messageText = () => document.querySelector('[role=alertdialog] p')?.textContent
  await tapAndAnswer(
    'SaveBingLiYY',
    () => {},
    () => void alert('该患者已出院')
  )
  await expect.poll(messageText).toBe('该患者已出院')
  open('push')
  await expect.poll(messageText).toBe('请假：该患者已出院')
})

test('a question waits until its window is in front, and its answer can open the next window', async () => {
  const ask = async () => {
    if ((await confirm({ text: '打印？' })) === 1) open('next')
  }
  await tapAndAnswer('SaveBingRenBZ', () => open('push'), ask)
  expect(dialogs).toEqual([])
  closeWindow('push')
  await expect.poll(() => dialogs.length).toBe(1)
  dialogs[0].answer(1, '')
  await expect.poll(windowNames).toEqual(['root', 'form', 'next'])
})

test('timers that are due while an answer is handled do not get its context', async () => {
  const context = { tap: currentOrNewTap(), isUserWaiting: false }
  const contexts: unknown[] = []
  for (let i = 1; i <= 5; i++) {
    await resumeContext(context)
    await nextTick()
    expect(currentContext()).toBe(context)
    for (let ms = 0; ms < 5; ms++) setTimeout(() => contexts.push(currentContext()), ms)
    const busyUntil = performance.now() + 8
    while (performance.now() < busyUntil);
    await expect.poll(() => contexts.length).toBe(5 * i)
  }
  expect(contexts.filter(Boolean)).toEqual([])
})

test.each(['<html>502 Bad Gateway</html>', '{"ResultCode": 0, "RespCon', '', '{}'])(
  'after a save, the answer "%s" shows that the outcome is unknown',
  async body => {
    await hospital.fail('SaveShenPi', { status: 200, body })
    expect(await service.post('SaveShenPi', {})).toBeUndefined()
    expect(dialogs.map(({ text }) => text)).toEqual([expect.stringContaining('不能确定是否成功')])
  }
)
