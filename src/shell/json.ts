const longNumber = /(?:^|[[:,\s])-?\d{16}/
// A text may lack its end: else one that was cut would be searched again from each quote within.
const textOrLongNumber = /"[^"\\]*(?:\\.[^"\\]*)*"?|([[:,\s]|^)(-?\d{16,})(?:\.0+)?(?=\s*(?:[\],}]|$))/g

/** `JSON.parse`, but a whole number with more digits than a number can hold, as some ids have, comes as text. */
export const parseJson = (text: string) =>
  JSON.parse(
    longNumber.test(text)
      ? text.replace(textOrLongNumber, (found, before = '', digits = '') =>
          digits && !Number.isSafeInteger(Number(digits)) ? `${before}"${digits}"` : found
        )
      : text
  )
