/** Why there is no camera, microphone or signing key. Without https the browser offers none, even if allowed. */
export const noAccessText = (usualText: string) =>
  isSecureContext ? usualText : '浏览器只在 https 网址下提供此功能'
