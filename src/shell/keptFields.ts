/**
 * Who leaves the app's page for another site and steps back finds it as it was, but WebKit resets each field without
 * autocompletion to its default and tells nobody. Passwords stay empty: a default is readable markup.
 */
export function keepFields(root: HTMLElement, signal: AbortSignal) {
  const keep = () => {
    const fields = root.querySelectorAll<HTMLInputElement>('input[autocomplete=off]:not([type=password])')
    for (const field of fields) field.defaultValue = field.value
  }
  addEventListener('pagehide', keep, { signal })
}
