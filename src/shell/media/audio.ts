import type AmrClip from 'benz-amr-recorder'
import { system } from '../system'

/** Clips that play now, on all pages. */
export const activePlaybacks = new Set<{ clip?: AmrClip }>()
/** Open microphones, on all pages. No clip plays into them. */
export const activeMicrophones = new Set<object>()

/** The audio context that plays and records. The library never suspends it, which would drain the battery. */
let audioContext: AudioContext | undefined

/**
 * Resumes the audio context after `clipReady`, as it may have been suspended meanwhile. Returns the time on
 * the context's clock from which `waitForClock` counts.
 */
export async function resumeAudio(clip: AmrClip, clipReady: Promise<void>) {
  audioContext = clip['_recorderControl']['_curSourceNode'].context as AudioContext
  const { currentTime } = audioContext
  await clipReady
  void audioContext.resume()
  return audioContext.state === 'running' ? currentTime : audioContext.currentTime
}

/** Waits until the context's clock runs, which the recorder needs. A loudspeaker or headset may take a while. */
export async function waitForClock(startTime: number) {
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
export function suspendIdleAudio() {
  clearTimeout(suspendTimer)
  if (system.platform === 'ios') return
  suspendTimer = setTimeout(
    () => activePlaybacks.size + activeMicrophones.size || void audioContext?.suspend(),
    1000
  )
}

/** A muted iPhone plays only sound of the type `playback`, which gets no microphone. */
export function setAudioSessionType(type: 'playback' | 'auto') {
  const { audioSession }: { audioSession?: { type: string } } = navigator as object
  if (audioSession) audioSession.type = type
}
