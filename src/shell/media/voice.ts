import { ref } from 'vue'
import type AmrClip from 'benz-amr-recorder'
import { whenIdle } from '../whenIdle'
import { toast } from '../dialogs'
import { files } from '../files'
import { usePage } from '../page'
import { system } from '../system'
import { takeAnswer } from '../testAnswers'
import { whyWithheld } from '../withheld'

/** A recorded clip in the AMR format, which phones exchange. */
export interface Clip {
  path: string
  /** Seconds, with their fraction. */
  duration: number
}

/** Loads a megabyte of script. */
const load = () => import('benz-amr-recorder')
const newClip = async () => new (await load()).default()

/** Cuts the unused bytes at the end of the library's file: a header of 6 bytes is followed by frames of 32 bytes. */
const wholeFrames = (file: Blob) => file.slice(0, file.size - ((file.size - 6) % 32), file.type)

/** Clips that play now, on all pages. */
const sounding = new Set<{ clip?: AmrClip }>()
/** Open microphones, on all pages. No clip plays into them. */
const listening = new Set<object>()

/** The audio context that plays and records. The library never suspends it, which would drain the battery. */
let sound: AudioContext | undefined
/**
 * Resumes the audio context once the clip is `ready`, as it may have been suspended meanwhile. Returns the time on
 * the context's clock from which `waitForClock` counts.
 */
async function resumeSound(clip: AmrClip, ready: Promise<void>) {
  sound = clip['_recorderControl']['_curSourceNode'].context as AudioContext
  const { currentTime } = sound
  await ready
  void sound.resume()
  return sound.state === 'running' ? currentTime : sound.currentTime
}
/** Waits until the context's clock runs, which the recorder needs. A loudspeaker or headset may take a while. */
async function waitForClock(before: number) {
  for (let i = 0; i < 100 && sound!.currentTime < before + 0.1; i++) {
    await new Promise(resolve => setTimeout(resolve, 30))
    void sound!.resume()
  }
}
let suspending: ReturnType<typeof setTimeout> | undefined
/**
 * Suspends the audio context when nothing plays or records any more. A second later, because the end of a clip is
 * still to be heard. Not on iPhones, where it is untested whether the sound comes back.
 */
function suspendSound() {
  clearTimeout(suspending)
  if (system.kind === 'ios') return
  suspending = setTimeout(() => sounding.size + listening.size || void sound?.suspend(), 1000)
}

/** A muted iPhone plays only sound of the type `playback`, which gets no microphone. */
function setSoundType(type: 'playback' | 'auto') {
  const { audioSession }: { audioSession?: { type: string } } = navigator as object
  if (audioSession) audioSession.type = type
}

/** Records clips until the page closes. The page must show `isOn`, because what is said while it is off is lost. */
export function useRecorder() {
  const isOn = ref(false)
  let testAnswer: { value: Clip | undefined } | undefined
  let running: Promise<AmrClip | undefined> | undefined
  let recording: { clip: AmrClip; since: number } | undefined

  async function openMicrophone() {
    try {
      const clip = await newClip()
      setSoundType('auto')
      await waitForClock(await resumeSound(clip, clip.initWithRecord()))
      clip.startRecord()
      return clip
    } catch {
      toast(whyWithheld('无法录音，请允许使用麦克风'))
      return undefined
    }
  }
  function end() {
    isOn.value = false
    const clip = running
    if (clip) listening.delete(clip)
    void clip?.then(suspendSound)
    running = recording = undefined
    return clip
  }

  function start() {
    testAnswer = takeAnswer<Clip>('recording')
    if (testAnswer) isOn.value = true
    if (testAnswer || running) return
    const opening = (running = openMicrophone())
    void opening.then(clip => {
      if (running !== opening || !clip) return
      listening.add(opening)
      for (const other of sounding) other.clip!.stop()
      recording = { clip, since: Date.now() }
      isOn.value = true
    })
  }
  /**
   * Ends the recording and returns the clip, stored at the private `path`; undefined when nothing was recorded. The
   * file takes a while to be made, and reading it waits for that.
   */
  function stop(path = `voice/${Date.now()}.amr`): Clip | undefined {
    const begun = recording
    const microphone = end()
    if (testAnswer) return testAnswer.value
    if (!begun) {
      void microphone?.then(clip => {
        clip?.cancelRecord()
        if (clip) toast('录音还没有开始，请再说一次')
      })
      return undefined
    }
    const { clip, since } = begun
    // A microphone that another app has taken records nothing.
    const save = () => !!clip.getDuration() && files.write(path, wholeFrames(clip.getBlob()!))
    files.expect(path, clip.finishRecord().then(save))
    return { path: files.localPath(path), duration: (Date.now() - since) / 1000 }
  }
  const cancel = async () => (await end())?.cancelRecord()

  usePage().onClose(cancel)
  /** Fetches the recorder before it is needed. */
  const prepare = () => void load().catch(() => {})
  whenIdle(prepare)
  return { isOn, prepare, start, stop, cancel }
}

/** Plays clips, one at a time, until the page closes. */
export function usePlayer() {
  /** Path of the clip that plays. */
  const playing = ref('')
  let current: { clip?: AmrClip } = {}

  function stop() {
    current.clip?.stop()
    if (sounding.delete(current) && !sounding.size) setSoundType('auto')
    current = {}
    playing.value = ''
  }

  /** Resolves when the clip has ended or was stopped; to 'failed' when it can't be played. */
  async function play(path: string): Promise<'ended' | 'failed'> {
    stop()
    const attempt = current
    playing.value = path
    const result = takeAnswer<'ended' | 'failed'>('play')?.value ?? (await run(path, attempt))
    if (current === attempt) stop()
    suspendSound()
    return result
  }
  async function run(path: string, attempt: typeof current) {
    const file = await files.read(files.fromLocalPath(path) || path)
    if (!file) return 'failed'
    try {
      const clip = await newClip()
      await resumeSound(clip, clip.initWithBlob(file))
      if (current !== attempt || listening.size) return 'ended'
      attempt.clip = clip
      sounding.add(attempt)
      setSoundType('playback')
      return await new Promise<'ended' | 'failed'>(resolve => {
        clip.onStop(() => resolve('ended'))
        clip.play()
        // An iPhone stays silent when a clip takes seconds to load after the tap. At the next tap it plays.
        setTimeout(() => clip.getCurrentPosition() || resolve('failed'), 2000)
      })
    } catch {
      return 'failed'
    }
  }

  usePage().onClose(stop)
  return { playing, play, stop }
}
