import type { ModuleTile } from '@/kit/modules/modules'

declare module '@/shell/events' {
  interface EventPayloads {
    /** Code of a module that loses its mark. */
    UpdateTipModules: { module?: string }
    /** The user has saved other modules for the home page. */
    UpdateDeskTop: { json: ModuleTile[] }
  }
}
