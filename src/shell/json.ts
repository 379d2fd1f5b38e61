const longNumberPattern = /(?:^|[[:,\s])-?\d{16}/
// The closing quote may be missing: in a message that was cut, the search would otherwise restart at each quote.
const textOrLongNumberPattern =
  /"[^"\\]*(?:\\.[^"\\]*)*"?|([[:,\s]|^)(-?\d{16,})(?:\.0+)?(?=\s*(?:[\],}]|$))/g

/** `JSON.parse`, but a whole number that is too long for a JavaScript number, as some ids are, comes as text. */
export const parseJson = (text: string) =>
  JSON.parse(
    longNumberPattern.test(text)
      ? text.replace(textOrLongNumberPattern, (match, separator = '', digits = '') =>
          digits && !Number.isSafeInteger(Number(digits)) ? `${separator}"${digits}"` : match
        )
      : text
  )
