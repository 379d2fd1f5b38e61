/// <reference types="vite/client" />

/** Made by scripts/areas.mjs. */
declare module 'virtual:areas' {
  export interface Area {
    files: Record<string, import('vue').Component>
    tables: Record<
      string,
      Record<
        string,
        | import('@/kit/windows/defineWindow').WindowDescription
        | import('@/kit/windows/defineWindow').SharedPage
      >
    >
  }
  const areas: Record<string, () => Promise<Area>>
  export default areas
}
