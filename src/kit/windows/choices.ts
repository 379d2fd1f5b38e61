import { watch } from 'vue'
import { asText, is, type Loose } from '@/script/loose'
import { storage, type KeyOf, type Stored, type StoredEntry } from '@/shell/storage'
import { whenInFront } from '@/shell/turn'
import { topWindow, windows, type Window } from '@/shell/windows'

type Choices = Partial<Stored>

const choicesOf = new WeakMap<Window, Choices>()

/**
 * Stores choices for the top window and all above it. If a push leads to another patient in the middle of a booking,
 * closing its windows stores the earlier choices again. Like `openWindow`, this waits until the calling window is in
 * front.
 */
export function keepChoices(choices: Choices): void {
  whenInFront(() => {
    const window = topWindow()
    if (windows.length > 1) choicesOf.set(window, { ...choicesOf.get(window), ...choices })
    store(choices)
  })
}

/** Updates the choices of every window that has the same value under `key`, such as a patient's id. */
export function correctChoices(key: KeyOf<Loose>, choices: Choices): void {
  const isSame = (earlier?: Choices) => !!earlier && is(earlier[key], choices[key])
  for (const windowChoices of windows.map(window => choicesOf.get(window)))
    if (isSame(windowChoices)) Object.assign(windowChoices!, choices)
  if (is(storage.get(key), choices[key])) store(choices)
}

/** The stored values of these keys, as texts. A page reads them once, when it starts. */
export const keptChoices = <Key extends KeyOf<Loose>>(keys: readonly Key[]) =>
  Object.fromEntries(keys.map(key => [key, asText(storage.get(key))])) as Record<Key, string>

function store(choices: Choices) {
  for (const [key, value] of Object.entries(choices) as StoredEntry[]) storage.set(key, value ?? '')
}

watch(
  () => windows.length,
  (now, before) => now < before && store(Object.assign({}, ...windows.map(window => choicesOf.get(window)))),
  { flush: 'sync' }
)
