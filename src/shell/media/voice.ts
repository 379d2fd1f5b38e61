import { ref } from 'vue'
import type AmrClip from 'benz-amr-recorder'
import { whenIdle } from '../whenIdle'
import { toast } from '../dialogs'
import { files } from '../files'
import { usePage } from '../page'
import { takeTestAnswer } from '../testAnswers'
import { noAccessText } from '../noAccessText'
import {
  activeMicrophones,
  activePlaybacks,
  resumeAudio,
  setAudioSessionType,
  suspendIdleAudio,
  waitForClock
} from './audio'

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

interface Recording {
  /** Resolves to undefined if the user or the phone refuses the microphone. */
  whenOpen: Promise<AmrClip | undefined>
  /** Set once the microphone is open, and what is said gets recorded. */
  running?: { clip: AmrClip; startedAt: number }
}

/** Records clips until the page closes. The page must show `isRecording`: what is said while it is false is lost. */
export function useRecorder() {
  const isRecording = ref(false)
  let testAnswer: { value: RecordedClip | undefined } | undefined
  /** Stays until `stop` or `cancel`, also after a refusal. Until then, another `start` does nothing. */
  let recording: Recording | undefined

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
    const endedRecording = recording
    recording = undefined
    if (endedRecording) activeMicrophones.delete(endedRecording)
    void endedRecording?.whenOpen.then(suspendIdleAudio)
    return endedRecording
  }

  function start() {
    testAnswer = takeTestAnswer<RecordedClip>('recording')
    if (testAnswer) isRecording.value = true
    if (testAnswer || recording) return
    const newRecording: Recording = { whenOpen: openMicrophone() }
    recording = newRecording
    void newRecording.whenOpen.then(clip => {
      if (recording !== newRecording || !clip) return
      activeMicrophones.add(newRecording)
      for (const playback of activePlaybacks) playback.clip!.stop()
      newRecording.running = { clip, startedAt: Date.now() }
      isRecording.value = true
    })
  }
  /**
   * Ends the recording and returns the clip, stored at the private `path`; undefined when nothing was recorded. The
   * file takes a while to be made, and reading it waits for that.
   */
  function stop(path = `voice/${Date.now()}.amr`): RecordedClip | undefined {
    const endedRecording = endRecording()
    if (testAnswer) return testAnswer.value
    if (!endedRecording?.running) {
      void endedRecording?.whenOpen.then(clip => {
        clip?.cancelRecord()
        if (clip) toast('录音还没有开始，请再说一次')
      })
      return undefined
    }
    const { clip, startedAt } = endedRecording.running
    // A microphone that another app has taken records nothing.
    const storeClip = () => !!clip.getDuration() && files.write(path, withoutUnusedBytes(clip.getBlob()!))
    files.announce(path, clip.finishRecord().then(storeClip))
    return { path: files.toLocalPath(path), duration: (Date.now() - startedAt) / 1000 }
  }
  const cancel = async () => (await endRecording()?.whenOpen)?.cancelRecord()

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
