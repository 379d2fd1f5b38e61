import { ref } from 'vue'
import type AmrClip from 'benz-amr-recorder'
import { whenIdle } from '../whenIdle'
import { toast } from '../dialogs'
import { files } from '../files'
import { usePage } from '../page'
import { system } from '../system'
import { takeTestAnswer } from '../testAnswers'
import { noAccessText } from '../noAccessText'

/** A recorded clip in the AMR format, which phones exchange. */
export interface RecordedClip {
  path: string
  /** Seconds, with their fraction. */
  duration: number
}

/** Loads a megabyte of script. */
const loadAmrLibrary = () => import('benz-amr-recorder')
const createClip = async () => new (await loadAmrLibrary()).default()

/** Cuts the unused bytes at the end of the library's file: a header of 6 bytes is followed by frames of 32 bytes. */
const withoutUnusedBytes = (file: Blob) => file.slice(0, file.size - ((file.size - 6) % 32), file.type)

/** Clips that play now, on all pages. */
const activePlaybacks = new Set<{ clip?: AmrClip }>()
/** Open microphones, on all pages. No clip plays into them. */
const activeMicrophones = new Set<object>()

/** The audio context that plays and records. The library never suspends it, which would drain the battery. */
let audioContext: AudioContext | undefined
/**
 * Resumes the audio context after `clipReady`, as it may have been suspended meanwhile. Returns the time on
 * the context's clock from which `waitForClock` counts.
 */
async function resumeAudio(clip: AmrClip, clipReady: Promise<void>) {
  audioContext = clip['_recorderControl']['_curSourceNode'].context as AudioContext
  const { currentTime } = audioContext
  await clipReady
  void audioContext.resume()
  return audioContext.state === 'running' ? currentTime : audioContext.currentTime
}
/** Waits until the context's clock runs, which the recorder needs. A loudspeaker or headset may take a while. */
async function waitForClock(startTime: number) {
  for (let tries = 0; tries < 100 && audioContext!.currentTime < startTime + 0.1; tries++) {
    await new Promise(resolve => setTimeout(resolve, 30))
    void audioContext!.resume()
  }
}
let suspendTimer: ReturnType<typeof setTimeout> | undefined
/**
 * Suspends the audio context when nothing plays or records any more. A second later, because the end of a clip is
 * still to be heard. Not on iPhones, where it is untested whether the sound comes back.
 */
function suspendIdleAudio() {
  clearTimeout(suspendTimer)
  if (system.platform === 'ios') return
  suspendTimer = setTimeout(
    () => activePlaybacks.size + activeMicrophones.size || void audioContext?.suspend(),
    1000
  )
}

/** A muted iPhone plays only sound of the type `playback`, which gets no microphone. */
function setAudioSessionType(type: 'playback' | 'auto') {
  const { audioSession }: { audioSession?: { type: string } } = navigator as object
  if (audioSession) audioSession.type = type
}

/** Records clips until the page closes. The page must show `isRecording`: what is said while it is false is lost. */
export function useRecorder() {
  const isRecording = ref(false)
  let testAnswer: { value: RecordedClip | undefined } | undefined
  let clipPromise: Promise<AmrClip | undefined> | undefined
  let recording: { clip: AmrClip; startedAt: number } | undefined

  async function openMicrophone() {
    try {
      const clip = await createClip()
      setAudioSessionType('auto')
      await waitForClock(await resumeAudio(clip, clip.initWithRecord()))
      clip.startRecord()
      return clip
    } catch {
      toast(noAccessText('无法录音，请允许使用麦克风'))
      return undefined
    }
  }
  function endRecording() {
    isRecording.value = false
    const endedClipPromise = clipPromise
    if (endedClipPromise) activeMicrophones.delete(endedClipPromise)
    void endedClipPromise?.then(suspendIdleAudio)
    clipPromise = recording = undefined
    return endedClipPromise
  }

  function start() {
    testAnswer = takeTestAnswer<RecordedClip>('recording')
    if (testAnswer) isRecording.value = true
    if (testAnswer || clipPromise) return
    const newClipPromise = (clipPromise = openMicrophone())
    void newClipPromise.then(clip => {
      if (clipPromise !== newClipPromise || !clip) return
      activeMicrophones.add(newClipPromise)
      for (const playback of activePlaybacks) playback.clip!.stop()
      recording = { clip, startedAt: Date.now() }
      isRecording.value = true
    })
  }
  /**
   * Ends the recording and returns the clip, stored at the private `path`; undefined when nothing was recorded. The
   * file takes a while to be made, and reading it waits for that.
   */
  function stop(path = `voice/${Date.now()}.amr`): RecordedClip | undefined {
    const endedRecording = recording
    const endedClipPromise = endRecording()
    if (testAnswer) return testAnswer.value
    if (!endedRecording) {
      void endedClipPromise?.then(clip => {
        clip?.cancelRecord()
        if (clip) toast('录音还没有开始，请再说一次')
      })
      return undefined
    }
    const { clip, startedAt } = endedRecording
    // A microphone that another app has taken records nothing.
    const storeClip = () => !!clip.getDuration() && files.write(path, withoutUnusedBytes(clip.getBlob()!))
    files.announce(path, clip.finishRecord().then(storeClip))
    return { path: files.toLocalPath(path), duration: (Date.now() - startedAt) / 1000 }
  }
  const cancel = async () => (await endRecording())?.cancelRecord()

  usePage().onClose(cancel)
  /** Fetches the recorder before it is needed. */
  const prepare = () => void loadAmrLibrary().catch(() => {})
  whenIdle(prepare)
  return { isRecording, prepare, start, stop, cancel }
}

/** Plays clips, one at a time, until the page closes. */
export function usePlayer() {
  const playingPath = ref('')
  let currentPlayback: { clip?: AmrClip } = {}

  function stop() {
    currentPlayback.clip?.stop()
    if (activePlaybacks.delete(currentPlayback) && !activePlaybacks.size) setAudioSessionType('auto')
    currentPlayback = {}
    playingPath.value = ''
  }

  /** Resolves when the clip has ended or was stopped; to 'failed' when it can't be played. */
  async function play(path: string): Promise<'ended' | 'failed'> {
    stop()
    const playback = currentPlayback
    playingPath.value = path
    const result = takeTestAnswer<'ended' | 'failed'>('play')?.value ?? (await playFile(path, playback))
    if (currentPlayback === playback) stop()
    suspendIdleAudio()
    return result
  }
  async function playFile(path: string, playback: typeof currentPlayback) {
    const file = await files.read(files.fromLocalPath(path) || path)
    if (!file) return 'failed'
    try {
      const clip = await createClip()
      await resumeAudio(clip, clip.initWithBlob(file))
      if (currentPlayback !== playback || activeMicrophones.size) return 'ended'
      playback.clip = clip
      activePlaybacks.add(playback)
      setAudioSessionType('playback')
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
  return { playingPath, play, stop }
}
