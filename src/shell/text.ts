const encoder = new TextEncoder()
export const utf8 = (text: string) => encoder.encode(text)

/** A text with one character for each byte. */
export function binaryText(bytes: Uint8Array): string {
  let text = ''
  // In slices: a call takes some ten thousand arguments at most.
  for (let at = 0; at < bytes.length; at += 8192)
    text += String.fromCharCode(...bytes.subarray(at, at + 8192))
  return text
}

/** Standard Base64, with "=" fill and without line breaks. A text is encoded as UTF-8 first. */
export const base64 = (content: string | Uint8Array | ArrayBuffer): string =>
  btoa(binaryText(typeof content === 'string' ? utf8(content) : new Uint8Array(content)))
