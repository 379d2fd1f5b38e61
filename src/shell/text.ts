const encoder = new TextEncoder()
export const toUtf8 = (text: string) => encoder.encode(text)

/** A text with one character for each byte. */
export function toBinaryText(bytes: Uint8Array): string {
  let text = ''
  // In slices: a call takes some ten thousand arguments at most.
  for (let offset = 0; offset < bytes.length; offset += 8192)
    text += String.fromCharCode(...bytes.subarray(offset, offset + 8192))
  return text
}

/** Standard Base64, with "=" fill and without line breaks. A text is encoded as UTF-8 first. */
export const toBase64 = (content: string | Uint8Array | ArrayBuffer): string =>
  btoa(toBinaryText(typeof content === 'string' ? toUtf8(content) : new Uint8Array(content)))
