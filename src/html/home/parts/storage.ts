import type { ModuleTile } from '@/kit/modules/modules'

declare module '@/shell/storage' {
  interface StoredValues {
    /** The tiles of the home page. The last one is "全部". */
    MoKuaiQXList: ModuleTile[]
  }
}
