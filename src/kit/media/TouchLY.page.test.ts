import { h, ref } from 'vue'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page as screen } from 'vitest/browser'
import { oneAtATime } from '@/script/oneAtATime'
import type { SpeechResult } from '@/shell/media/speech'
import { registerPages } from '@/shell/registry'
import { answerNext } from '@/shell/testAnswers'
import { openWindow } from '@/shell/windows'
import { showPage } from '../testing'
import TouchLY from './TouchLY.vue'

const text = ref('')
const resultListener = vi.fn()
const saved = vi.fn()
const dictate = (...results: Partial<SpeechResult>[]) =>
  answerNext(
    'speech',
    results.map(result => ({ success: true, wordStr: '', ...result }))
  )
const touch = (name: string) => screen.getByRole('group', { name }).getByRole('button').click()
const isListening = () => !!screen.getByText('语音识别中...').query()

beforeEach(() => {
  text.value = '昨日'
  const group = (name: string, props: object) =>
    h('div', { role: 'group', 'aria-label': name }, h(TouchLY, props))
  showPage({
    setup() {
      const save = oneAtATime(async () => saved(text.value))
      return () => [
        group('病情', {
          modelValue: text.value,
          'onUpdate:modelValue': (newText: string) => (text.value = newText)
        }),
        group('会诊', { onResult: resultListener }),
        h('button', { onClick: () => save() }, '保存')
      ]
    }
  })
})

/** Replaces the speech recogniser. The returned recordings let a test send results. */
function stubRecogniser() {
  const recordings: any[] = []
  vi.stubGlobal(
    'SpeechRecognition',
    class {
      start = () => recordings.push(this)
      stop = vi.fn()
    }
  )
  onTestFinished(() => void vi.unstubAllGlobals())
  return recordings
}

test('one tap starts the dictation, the next one stops it', async () => {
  dictate()
  await touch('病情')
  await expect.poll(isListening).toBe(true)
  await touch('病情')
  await expect.poll(isListening).toBe(false)
  expect(text.value).toBe('昨日')
})

test('a longer result replaces the dictated text, a closing mark is added and ends listening', async () => {
  dictate({ wordStr: '头' }, { wordStr: '头痛' }, { success: false, wordStr: '头疼' })
  await touch('病情')
  await expect.poll(() => text.value).toBe('昨日头痛')
  expect(isListening()).toBe(true)
  await touch('病情')

  dictate({ wordStr: '你好' }, { wordStr: '你好。' })
  await touch('病情')
  await expect.poll(() => text.value).toBe('昨日头痛你好。')
  await expect.poll(isListening).toBe(false)

  dictate({ wordStr: '，伴恶心', eventType: 'record_end' })
  await touch('病情')
  await expect.poll(() => text.value).toBe('昨日头痛你好。，伴恶心')
  await expect.poll(isListening).toBe(false)

  dictate({ wordStr: '吐', eventType: 'record_end' })
  await touch('病情')
  await expect.poll(() => text.value).toBe('昨日头痛你好。，伴恶心吐')
  await expect.poll(isListening).toBe(false)
})

test('a result listener gets all later dictation of the page, and a pause does not end it', async () => {
  dictate({ wordStr: '请会诊', eventType: 'record_end' })
  dictate({ wordStr: '心内科' })
  await touch('会诊')
  await expect.poll(() => resultListener.mock.calls.length).toBe(2)
  expect(isListening()).toBe(true)
  await touch('会诊')
  dictate({ wordStr: '急' })
  await touch('病情')
  await expect.poll(() => resultListener.mock.calls).toEqual([['请会诊'], ['心内科'], ['急']])
  expect(text.value).toBe('昨日')
})

test('a late result goes to the field of its own recording, and the next recording goes on', async () => {
  const recordings = stubRecogniser()
  for (const name of ['病情', '病情', '会诊']) await touch(name)
  recordings[0].onresult({ results: [[{ transcript: '头痛' }]] })
  recordings[0].onend()
  await expect.poll(() => text.value).toBe('昨日头痛')
  expect(isListening()).toBe(true)
  expect(resultListener).not.toHaveBeenCalledWith('头痛')
})

test('a save ends the dictation and waits for its last words; without them it does not run', async () => {
  const recordings = stubRecogniser()
  const save = () => screen.getByRole('button', { name: '保存' }).click()
  await touch('病情')
  await save()
  await expect.poll(() => recordings[0].stop.mock.calls.length).toBe(1)
  expect(saved).not.toHaveBeenCalled()
  recordings[0].onresult({ results: [[{ transcript: '停华法林五天' }]] })
  recordings[0].onend()
  await expect.poll(() => saved.mock.calls).toEqual([['昨日停华法林五天']])
  expect(isListening()).toBe(false)

  await touch('病情')
  await save()
  recordings[1].onerror({ error: 'aborted' })
  recordings[1].onend()
  await expect.element(screen.getByText('语音识别失败，请检查网络和麦克风权限')).toBeVisible()
  await expect.element(screen.getByText('请稍候...')).not.toBeInTheDocument()
  expect(saved).toHaveBeenCalledOnce()
})

test('dictation ends with its last words when another window covers its own', async () => {
  const recordings = stubRecogniser()
  registerPages({ record: { render: () => null } })
  await touch('会诊')
  openWindow({ page: 'record', animation: 'none' })
  await expect.poll(() => recordings[0].stop.mock.calls.length).toBe(1)
  recordings[0].onresult({ results: [[{ transcript: '停华法林五天' }]] })
  recordings[0].onend()
  await expect.poll(() => resultListener.mock.calls).toContainEqual(['停华法林五天'])
  expect(recordings).toHaveLength(1)
})
