/** Why there is no camera, microphone or signing key. Without https the browser offers none, even if allowed. */
export const whyWithheld = (otherwise: string) =>
  isSecureContext ? otherwise : '浏览器只在 https 网址下提供此功能'
