import { watch } from 'vue'
import { asText, is } from '@/script/loose'
import { storage } from '@/shell/storage'
import { whenInFront } from '@/shell/turn'
import { topWindow, windows, type Window } from '@/shell/windows'

type Choices = Record<string, any>

const madeIn = new WeakMap<Window, Choices>()

/**
 * Stores choices that hold for all that opens above the window on top. A push may lead to another patient in the
 * middle of a booking: when those windows close, the choices of the ones below count again. As what opens for them, they
 * wait for their turn.
 */
export function keepChoices(choices: Choices): void {
  whenInFront(() => {
    const window = topWindow()
    if (windows.length > 1) madeIn.set(window, { ...madeIn.get(window), ...choices })
    store(choices)
  })
}

/** Puts choices right wherever they were made of the same thing, which `key` tells. */
export function correctChoices(key: string, choices: Choices): void {
  const isSame = (made?: Choices) => !!made && is(made[key], choices[key])
  for (const made of windows.map(window => madeIn.get(window)))
    if (isSame(made)) Object.assign(made!, choices)
  if (is(storage.get(key), choices[key])) store(choices)
}

/** What is stored under these keys, as texts. A page asks once, when it starts. */
export const keptChoices = <Key extends string>(keys: readonly Key[]) =>
  Object.fromEntries(keys.map(key => [key, asText(storage.get(key))])) as Record<Key, string>

function store(choices: Choices) {
  for (const [key, value] of Object.entries(choices)) storage.set(key, value ?? '')
}

watch(
  () => windows.length,
  (now, before) => now < before && store(Object.assign({}, ...windows.map(window => madeIn.get(window)))),
  { flush: 'sync' }
)
