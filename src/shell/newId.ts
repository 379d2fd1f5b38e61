/** A random UUID without its dashes. The browser's own function works only with https. */
export function newId() {
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  // The UUID's version, 4, and its variant.
  bytes[6] = (bytes[6]! & 0x0f) | 0x40
  bytes[8] = (bytes[8]! & 0x3f) | 0x80
  return Array.from(bytes, byte => byte.toString(16).padStart(2, '0')).join('')
}
