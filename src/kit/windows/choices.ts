import { watch } from 'vue'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import { storage, type StorageKeyOf, type StoredValues, type StoredEntry } from '@/shell/storage'
import { whenInFront } from '@/shell/tapContext'
import { topWindow, windows, type AppWindow } from '@/shell/windows'

type Choices = Partial<StoredValues>

const choicesByWindow = new WeakMap<AppWindow, Choices>()

/**
 * Stores choices for the top window and all above it. If a push leads to another patient in the middle of a booking,
 * closing its windows stores the earlier choices again. Like `openWindow`, this waits until the calling window is in
 * front.
 */
export function storeChoices(choices: Choices): void {
  whenInFront(() => {
    const window = topWindow()
    if (windows.length > 1) choicesByWindow.set(window, { ...choicesByWindow.get(window), ...choices })
    writeChoices(choices)
  })
}

/** Updates the choices of every window that has the same value under `key`, such as a patient's id. */
export function updateChoices(key: StorageKeyOf<ServiceValue>, choices: Choices): void {
  const hasSameValue = (otherChoices?: Choices) => !!otherChoices && equals(otherChoices[key], choices[key])
  for (const windowChoices of windows.map(window => choicesByWindow.get(window)))
    if (hasSameValue(windowChoices)) Object.assign(windowChoices!, choices)
  if (equals(storage.get(key), choices[key])) writeChoices(choices)
}

/** The stored values of these keys, as texts. A page reads them once, when it starts. */
export const storedChoices = <Key extends StorageKeyOf<ServiceValue>>(keys: readonly Key[]) =>
  Object.fromEntries(keys.map(key => [key, asText(storage.get(key))])) as Record<Key, string>

function writeChoices(choices: Choices) {
  for (const [key, value] of Object.entries(choices) as StoredEntry[]) storage.set(key, value ?? '')
}

watch(
  () => windows.length,
  (windowCount, previousCount) =>
    windowCount < previousCount &&
    writeChoices(Object.assign({}, ...windows.map(window => choicesByWindow.get(window)))),
  { flush: 'sync' }
)
