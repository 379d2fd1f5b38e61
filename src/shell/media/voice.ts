import { ref } from 'vue'
import type AmrClip from 'benz-amr-recorder'
import { atRest } from '../atRest'
import { toast } from '../dialogs'
import { files } from '../files'
import { usePage } from '../page'
import { system } from '../system'
import { takeAnswer } from '../testAnswers'
import { whyWithheld } from '../withheld'

/** A recorded clip: AMR, as phones exchange it. */
export interface Clip {
  path: string
  /** Seconds, with their fraction. */
  duration: number
}

/** A megabyte of script. */
const load = () => import('benz-amr-recorder')
const newClip = async () => new (await load()).default()

/** The library's file ends with room that it did not need: after 6 bytes of head only frames of 32 bytes count. */
const wholeFrames = (file: Blob) => file.slice(0, file.size - ((file.size - 6) % 32), file.type)

/** Clips that play now, on all pages. */
const sounding = new Set<{ clip?: AmrClip }>()
/** Microphones that are open, on all pages: nothing plays into them. */
const listening = new Set<object>()

/** What sounds and records. The library leaves it on, which empties the battery until the app ends. */
let sound: AudioContext | undefined
/** It may have come to rest again until the clip is `ready`. Answers since when it has been awake, by its own time. */
async function wakeSound(clip: AmrClip, ready: Promise<void>) {
  sound = clip['_recorderControl']['_curSourceNode'].context as AudioContext
  const { currentTime } = sound
  await ready
  void sound.resume()
  return sound.state === 'running' ? currentTime : sound.currentTime
}
/** Its clock drives the recorder: a loudspeaker or headset that slept takes a while, and until then nothing is recorded. */
async function awaitSound(before: number) {
  for (let i = 0; i < 100 && sound!.currentTime < before + 0.1; i++) {
    await new Promise(go => setTimeout(go, 30))
    void sound!.resume()
  }
}
let resting: ReturnType<typeof setTimeout> | undefined
/**
 * A second later: the end of a clip is still on its way to the ear. Not on iPhones: whether one sounds again later could
 * not be tried.
 */
function restSound() {
  clearTimeout(resting)
  if (system.kind === 'ios') return
  resting = setTimeout(() => sounding.size + listening.size || void sound?.suspend(), 1000)
}

/** A muted iPhone lets only what calls itself playback be heard, and gives that no microphone. */
function callSound(type: 'playback' | 'auto') {
  const { audioSession }: { audioSession?: { type: string } } = navigator as object
  if (audioSession) audioSession.type = type
}

/** Records clips for a page; ends with it. What is said before `isOn` is lost, so the page shows it. */
export function useRecorder() {
  const isOn = ref(false)
  let given: { value: Clip | undefined } | undefined
  let running: Promise<AmrClip | undefined> | undefined
  /** What the open microphone records, and since when. */
  let recording: { clip: AmrClip; since: number } | undefined

  async function openMicrophone() {
    try {
      const clip = await newClip()
      callSound('auto')
      await awaitSound(await wakeSound(clip, clip.initWithRecord()))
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
    void clip?.then(restSound)
    running = recording = undefined
    return clip
  }

  function start() {
    given = takeAnswer<Clip>('recording')
    if (given) isOn.value = true
    if (given || running) return
    const own = (running = openMicrophone())
    void own.then(clip => {
      if (running !== own || !clip) return
      listening.add(own)
      for (const other of sounding) other.clip!.stop()
      recording = { clip, since: Date.now() }
      isOn.value = true
    })
  }
  /**
   * The clip, at a private path or one of its own; nothing when nothing was recorded. It takes a while to be made:
   * whoever reads its path waits.
   */
  function stop(path = `voice/${Date.now()}.amr`): Clip | undefined {
    const begun = recording
    const microphone = end()
    if (given) return given.value
    if (!begun) {
      void microphone?.then(clip => {
        clip?.cancelRecord()
        if (clip) toast('录音还没有开始，请再说一次')
      })
      return undefined
    }
    const { clip, since } = begun
    // A microphone that something else has taken gives nothing.
    const save = () => !!clip.getDuration() && files.write(path, wholeFrames(clip.getBlob()!))
    files.expect(path, clip.finishRecord().then(save))
    return { path: files.localPath(path), duration: (Date.now() - since) / 1000 }
  }
  const cancel = async () => (await end())?.cancelRecord()

  usePage().onClose(cancel)
  /** Fetches the recorder before it is needed. */
  const prepare = () => void load().catch(() => {})
  atRest(prepare)
  return { isOn, prepare, start, stop, cancel }
}

/** Plays clips for a page, one at a time; ends with it. */
export function usePlayer() {
  /** Path of the clip that plays. */
  const playing = ref('')
  let current: { clip?: AmrClip } = {}

  function stop() {
    current.clip?.stop()
    if (sounding.delete(current) && !sounding.size) callSound('auto')
    current = {}
    playing.value = ''
  }

  /** Answers when the clip has ended or was stopped, or that there is none to play. */
  async function play(path: string): Promise<'ended' | 'failed'> {
    stop()
    const turn = current
    playing.value = path
    const result = takeAnswer<'ended' | 'failed'>('play')?.value ?? (await run(path, turn))
    if (current === turn) stop()
    restSound()
    return result
  }
  async function run(path: string, turn: typeof current) {
    const file = await files.read(files.fromLocalPath(path) || path)
    if (!file) return 'failed'
    try {
      const clip = await newClip()
      await wakeSound(clip, clip.initWithBlob(file))
      if (current !== turn || listening.size) return 'ended'
      turn.clip = clip
      sounding.add(turn)
      callSound('playback')
      return await new Promise<'ended' | 'failed'>(resolve => {
        clip.onStop(() => resolve('ended'))
        clip.play()
        // An iPhone stays silent when a clip comes seconds after the tap: the next tap has it at hand.
        setTimeout(() => clip.getCurrentPosition() || resolve('failed'), 2000)
      })
    } catch {
      return 'failed'
    }
  }

  usePage().onClose(stop)
  return { playing, play, stop }
}
