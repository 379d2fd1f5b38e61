/** Why there is no camera, microphone or key. Without https nobody gets one, and to allow it wouldn't help. */
export const whyWithheld = (otherwise: string) =>
  isSecureContext ? otherwise : '浏览器只在 https 网址下提供此功能'
