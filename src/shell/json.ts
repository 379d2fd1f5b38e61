const longNumber = /(?:^|[[:,\s])-?\d{16}/
// The closing quote may be missing: in a message that was cut, the search would otherwise restart at each quote.
const textOrLongNumber = /"[^"\\]*(?:\\.[^"\\]*)*"?|([[:,\s]|^)(-?\d{16,})(?:\.0+)?(?=\s*(?:[\],}]|$))/g

/** `JSON.parse`, but a whole number that is too long for a JavaScript number, as some ids are, comes as text. */
export const parseJson = (text: string) =>
  JSON.parse(
    longNumber.test(text)
      ? text.replace(textOrLongNumber, (found, before = '', digits = '') =>
          digits && !Number.isSafeInteger(Number(digits)) ? `${before}"${digits}"` : found
        )
      : text
  )
