import type { FavouriteToolEntry } from '@/script/rows/reference'

declare module '@/shell/storage' {
  interface StoredValues {
    YXtools_sc: FavouriteToolEntry[]
    // Codes of all calculators, and their titles in the same order. No page reads them.
    YXtools_DM: string[]
    YXtools_NAME: string[]
  }
}
