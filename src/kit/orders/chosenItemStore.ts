import { shallowRef } from 'vue'
import type { CatalogueItem, LabItem, TreatmentItem } from '@/script/rows/ordering'
import { storage, type StorageKeyOf, type StorageKey } from '@/shell/storage'

export type ChosenItemStore<Item extends CatalogueItem> = ReturnType<typeof createChosenItemStore<Item>>

/** The items chosen for an order so far. Several pages change them, so every change begins with what is stored. */
function createChosenItemStore<Item extends CatalogueItem>(key: StorageKeyOf<Item[] | ''>) {
  const readItems = () => (storage.get(key) || []) as Item[]
  const items = shallowRef(readItems())
  function change(edit: (items: Item[]) => Item[]) {
    items.value = edit(readItems())
    storage.set<StorageKey>(key, items.value)
  }
  return {
    items,
    read: readItems,
    change,
    refresh: () => void (items.value = readItems()),
    changeAt(position: number, edit: (item: Item) => Item) {
      change(storedItems => storedItems.with(position, edit(storedItems[position])))
      return items.value[position]
    }
  }
}

export const chosenLabStore = () => createChosenItemStore<LabItem>('ydzj_jianyan_choosed')
export const chosenTreatmentStore = () => createChosenItemStore<TreatmentItem>('ydzj_zhiliao_choosed')
