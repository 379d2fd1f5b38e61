import { shallowRef } from 'vue'
import type { CatalogueItem, LabItem, TreatmentItem } from '@/script/rows/ordering'
import { storage, type KeyOf, type StorageKey } from '@/shell/storage'

export type ChosenList<Item extends CatalogueItem> = ReturnType<typeof chosenList<Item>>

/** The items chosen for an order so far. Several pages change them, so every change begins with what is stored. */
function chosenList<Item extends CatalogueItem>(key: KeyOf<Item[] | ''>) {
  const read = () => (storage.get(key) || []) as Item[]
  const items = shallowRef(read())
  function change(edit: (items: Item[]) => Item[]) {
    items.value = edit(read())
    storage.set<StorageKey>(key, items.value)
  }
  return {
    items,
    read,
    change,
    refresh: () => void (items.value = read()),
    changeAt(position: number, edit: (item: Item) => Item) {
      change(all => all.with(position, edit(all[position])))
      return items.value[position]
    }
  }
}

export const chosenLabs = () => chosenList<LabItem>('ydzj_jianyan_choosed')
export const chosenTreatments = () => chosenList<TreatmentItem>('ydzj_zhiliao_choosed')
