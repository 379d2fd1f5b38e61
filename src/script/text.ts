const encoder = new TextEncoder()
export const utf8 = (text: string) => encoder.encode(text)

/** Standard Base64, with "=" fill and without line breaks; a text counts as its UTF-8 bytes. */
export function base64(content: string | Uint8Array): string {
  const bytes = typeof content === 'string' ? utf8(content) : content
  let binary = ''
  // In slices: a call takes some ten thousand arguments at most.
  for (let at = 0; at < bytes.length; at += 8192)
    binary += String.fromCharCode(...bytes.subarray(at, at + 8192))
  return btoa(binary)
}
