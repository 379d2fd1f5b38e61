import { defineComponent, h } from 'vue'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { page as screen, userEvent } from 'vitest/browser'
import { answerFilePicker, showPage } from '@/kit/testing'
import { toasts } from '../dialogs'
import { files } from '../files'
import { callNumber, copyText, launchApp } from './apps'
import { pickPictures, takePicture } from './pictures'
import { usePlayer, useRecorder } from './voice'

// Loaded first: on a busy machine this megabyte of script takes longer than a test waits.
await import('benz-amr-recorder')

afterEach(() => void vi.restoreAllMocks())

async function picture(name: string, width: number, height: number) {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  canvas.getContext('2d')!.fillRect(0, 0, width, height)
  return new File([await new Promise<Blob>(resolve => canvas.toBlob(blob => resolve(blob!)))], name)
}
const sizeOf = async (content: Blob) => {
  const { width, height } = await createImageBitmap(content)
  return [width, height]
}

test('a picture comes as a JPEG of the wanted size, as a path or as text', async () => {
  answerFilePicker(await picture('IMG.PNG', 2000, 1000))
  const path = await takePicture('camera', { maxWidth: 1024 })
  const file = (await files.read(files.fromLocalPath(path)))!
  expect([path.slice(-4), file.type, await sizeOf(file)]).toEqual(['.jpg', 'image/jpeg', [1024, 512]])

  const text = await takePicture('album', { maxWidth: 4000, base64: true })
  expect(text).toMatch(/^data:image\/jpeg;base64,/)
  expect(await sizeOf(await (await fetch(text)).blob())).toEqual([2000, 1000])
})

test('what is transparent in a picture turns white, not black', async () => {
  const canvas = Object.assign(document.createElement('canvas'), { width: 8, height: 8 })
  const transparentPicture = await new Promise<Blob>(resolve => canvas.toBlob(blob => resolve(blob!)))
  const middlePixelOf = async (content: Blob) => {
    const drawingContext = canvas.getContext('2d')!
    drawingContext.clearRect(0, 0, 8, 8)
    drawingContext.drawImage(await createImageBitmap(content), 0, 0)
    return [...drawingContext.getImageData(4, 4, 1, 1).data]
  }
  answerFilePicker(new File([transparentPicture], '签名.png'))
  const path = await takePicture('album')
  expect(await middlePixelOf((await files.read(files.fromLocalPath(path)))!)).toEqual([255, 255, 255, 255])
  const text = await takePicture('album', { base64: true })
  expect(await middlePixelOf(await (await fetch(text)).blob())).toEqual([255, 255, 255, 255])
})

test('only what the camera takes is also kept on the phone, and only on request', async () => {
  const saved = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  answerFilePicker(await picture('IMG.PNG', 3, 3))
  await takePicture('camera')
  await takePicture('album', { toAlbum: true })
  expect(saved).not.toHaveBeenCalled()
  await takePicture('camera', { toAlbum: true })
  expect(saved.mock.contexts).toMatchObject([{ download: 'IMG.PNG' }])
})

test('without a picture, or with an unreadable one, there is no path', async () => {
  answerFilePicker()
  expect(await takePicture('album')).toBe('')
  expect(toasts).toEqual([])
  answerFilePicker(new File(['no picture'], 'a.jpg'))
  expect(await takePicture('album')).toBe('')
  expect(toasts.splice(0).map(toast => toast.text)).toEqual(['图片无法读取'])

  // As in a browser that is set to show no pictures.
  answerFilePicker(await picture('IMG.PNG', 3, 3))
  vi.spyOn(HTMLImageElement.prototype, 'decode').mockReturnValue(new Promise(() => {}))
  vi.spyOn(HTMLImageElement.prototype, 'src', 'set').mockReturnValue()
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const path = takePicture('album')
  await vi.advanceTimersByTimeAsync(30_000)
  vi.useRealTimers()
  expect(await path).toBe('')
  expect(toasts.map(toast => toast.text)).toEqual(['图片无法读取'])
})

test('several pictures stay as they are if everybody can show them, else they become jpg', async () => {
  answerFilePicker(
    await picture('一.JPEG', 3, 3),
    await picture('二.png', 3, 3),
    await picture('三.webp', 3, 3)
  )
  const pickedPictures = await pickPictures()
  expect(pickedPictures.map(({ suffix }) => suffix)).toEqual(['jpg', 'png', 'jpg'])
  const storedFiles = await Promise.all(
    pickedPictures.map(({ path }) => files.read(files.fromLocalPath(path)))
  )
  expect(storedFiles.map(file => file?.type)).toEqual(['', '', 'image/jpeg'])
})

test('a clip from another phone plays to its end; one that is gone fails', async () => {
  // AMR: 100 ms of silence.
  const silentFrame = [0x3c, ...Array<number>(31).fill(0)]
  const clip = new Blob([
    '#!AMR\n',
    new Uint8Array([silentFrame, silentFrame, silentFrame, silentFrame, silentFrame].flat())
  ])
  await files.write('clips/病情.amr', clip)
  const results: string[] = []
  showPage(
    defineComponent(() => {
      const { playingPath, play } = usePlayer()
      const start = async () => {
        for (const path of ['clips/gone.amr', 'clips/病情.amr'])
          results.push(await play(path), playingPath.value)
      }
      return () => h('button', { onClick: start }, '播放')
    })
  )
  await expect.poll(() => document.querySelector('button')?.textContent).toBe('播放')
  await userEvent.click(document.querySelector('button')!)
  await expect.poll(() => results).toEqual(['failed', '', 'ended', ''])
})

test('a clip that the phone does not play has failed, and delays no other', async () => {
  const clip = new Blob(['#!AMR\n', new Uint8Array([0x3c, ...Array<number>(31).fill(0)])])
  await files.write('clips/late.amr', clip)
  let player: ReturnType<typeof usePlayer>
  showPage(defineComponent(() => ((player = usePlayer()), () => h('output'))))
  await expect.poll(() => document.querySelector('output')).not.toBeNull()
  // Without a tap the browser plays nothing.
  await userEvent.click(document.body)
  const started = vi.spyOn(AudioBufferSourceNode.prototype, 'start')
  expect(await player!.play('clips/late.amr')).toBe('ended')
  await (started.mock.contexts[0] as AudioBufferSourceNode & { context: AudioContext }).context.suspend()
  const resume = vi.spyOn(AudioContext.prototype, 'resume').mockResolvedValue()
  expect(await player!.play('clips/late.amr')).toBe('failed')
  resume.mockRestore()
  expect(await player!.play('clips/late.amr')).toBe('ended')
})

test('a muted iPhone plays clips to the end of the last, and the microphone can open meanwhile', async () => {
  const audioSession = { type: 'auto' }
  Object.defineProperty(navigator, 'audioSession', { value: audioSession, configurable: true })
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'audioSession'))
  const sessionTypes: string[] = []
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async () => {
    sessionTypes.push(audioSession.type)
    throw new Error('no microphone')
  })
  const secondOfSilence = Array.from({ length: 50 }, () => [0x3c, ...Array<number>(31).fill(0)]).flat()
  await files.write(
    'clips/long.amr',
    new Blob(['#!AMR\n', new Uint8Array([...secondOfSilence, ...secondOfSilence])])
  )
  let composables: [
    ReturnType<typeof usePlayer>,
    ReturnType<typeof usePlayer>,
    ReturnType<typeof useRecorder>
  ]
  showPage(
    defineComponent(() => ((composables = [usePlayer(), usePlayer(), useRecorder()]), () => h('output')))
  )
  await expect.poll(() => document.querySelector('output')).not.toBeNull()
  const [firstPlayer, secondPlayer, recorder] = composables!
  const isHeard = () => expect.poll(() => audioSession.type).toBe('playback')

  await userEvent.click(document.body)
  void firstPlayer.play('clips/long.amr')
  await isHeard()
  recorder.start()
  await expect.poll(() => sessionTypes).toEqual(['auto'])
  const secondResult = secondPlayer.play('clips/long.amr')
  await isHeard()
  firstPlayer.stop()
  expect(audioSession.type).toBe('playback')
  expect(await secondResult).toBe('ended')
  expect(audioSession.type).toBe('auto')
})

test.each(['https://example.org/', 'javascript:document.body.remove()', 'study'])(
  '%s starts no other app',
  async address => {
    expect(await launchApp(address)).toBe('应用地址有误')
  }
)

test.each([
  ['（0571）8888-1234', 'tel:057188881234'],
  ['88881234转8012', 'tel:88881234'],
  ['13811112222、13811113333', 'tel:13811112222']
])('a tap on %s calls %s', (text, address) => {
  const followed = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  callNumber(text)
  expect(followed.mock.contexts).toMatchObject([{ href: address }])
})

test('an app does not count as missing while the phone asks whether to start it', async () => {
  vi.useFakeTimers()
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false)
  const ended = vi.fn()
  launchApp('radinfo://study').then(ended)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(ended).not.toHaveBeenCalled()
  hasFocus.mockReturnValue(true)
  await vi.advanceTimersByTimeAsync(3000)
  expect(ended).toHaveBeenCalledWith('未安装该应用')
  vi.useRealTimers()
})

test('nothing plays into an open microphone', async () => {
  const microphone = new AudioContext().createMediaStreamDestination().stream
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(microphone)
  const silentFrame = [0x3c, ...Array<number>(31).fill(0)]
  await files.write(
    'clips/minute.amr',
    new Blob(['#!AMR\n', new Uint8Array(Array(3000).fill(silentFrame).flat())])
  )
  let composables: [ReturnType<typeof usePlayer>, ReturnType<typeof useRecorder>]
  showPage(defineComponent(() => ((composables = [usePlayer(), useRecorder()]), () => h('output'))))
  await expect.poll(() => document.querySelector('output')).not.toBeNull()
  const [player, recorder] = composables!
  await userEvent.click(document.body)
  const started = vi.spyOn(AudioBufferSourceNode.prototype, 'start')
  const isHeard = () =>
    started.mock.contexts.some(node => (node as AudioBufferSourceNode).buffer!.duration > 50)
  const interruptedPlay = player.play('clips/minute.amr')
  await expect.poll(isHeard).toBe(true)
  recorder.start()
  expect(await interruptedPlay).toBe('ended')
  started.mockClear()
  expect(await player.play('clips/minute.amr')).toBe('ended')
  expect(isHeard()).toBe(false)
  await recorder.cancel()
  void player.play('clips/minute.amr')
  await expect.poll(isHeard).toBe(true)
})

test('a recorder shows when it has begun, and gives no clip when stopped before', async () => {
  let recorder: ReturnType<typeof useRecorder>
  showPage(
    defineComponent(() => ((recorder = useRecorder()), () => h('output', String(recorder.isRecording.value))))
  )
  await expect.poll(() => document.querySelector('output')?.textContent).toBe('false')
  let allow = () => {}
  const whenAllowed = new Promise<void>(resolve => (allow = resolve))
  // Browsers allow sound only after a tap.
  await userEvent.click(document.body)
  const audioContext = new AudioContext()
  const microphone = audioContext.createMediaStreamDestination().stream
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(() =>
    whenAllowed.then(() => microphone)
  )
  recorder!.start()
  const earlyClip = recorder!.stop()
  recorder!.start()
  expect(recorder!.isRecording.value).toBe(false)
  allow()
  expect(await earlyClip).toBeUndefined()
  await expect.poll(() => toasts.map(toast => toast.text)).toEqual(['录音还没有开始，请再说一次'])
  await expect.poll(() => document.querySelector('output')?.textContent).toBe('true')
  // A busy machine may pause the sound, and would then record nothing.
  const { currentTime } = audioContext
  await expect.poll(() => audioContext.currentTime).toBeGreaterThan(currentTime + 0.3)
  const clip = recorder!.stop()!
  expect(clip.duration).toBeGreaterThan(0.1)
  expect(recorder!.isRecording.value).toBe(false)
  // The page may close before the file is made.
  showPage({ render: () => null })
  expect((await files.read(files.fromLocalPath(clip.path)))?.size).toBeGreaterThan(100)
})

test.each([
  ['without https', undefined],
  [
    "in a chat program's browser",
    { writeText: () => Promise.reject(new DOMException('', 'NotAllowedError')) }
  ]
])('a text is copied %s too, and the field in use stays in use', async (_, clipboard) => {
  vi.spyOn(navigator, 'clipboard', 'get').mockReturnValue(clipboard as never)
  showPage({ render: () => h('textarea') })
  const field = screen.getByRole('textbox')
  await field.click()
  expect(await copyText('阿莫西林')).toBe(true)
  await userEvent.keyboard('{ControlOrMeta>}v{/ControlOrMeta}')
  await expect.element(field).toHaveValue('阿莫西林')
})
