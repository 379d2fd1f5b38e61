/**
 * Keeps typed text while the user visits another site and steps back. WebKit then shows the app as it was, but
 * resets fields without autocompletion to their default value. So the typed text becomes that default. Passwords
 * stay empty, because a default can be read in the markup.
 */
export function preserveTypedText(root: HTMLElement, signal: AbortSignal) {
  const copyTextsToDefaults = () => {
    const fields = root.querySelectorAll<HTMLInputElement>('input[autocomplete=off]:not([type=password])')
    for (const field of fields) field.defaultValue = field.value
  }
  addEventListener('pagehide', copyTextsToDefaults, { signal })
}
