import { categories as categoryData } from './data/catalogue'

const two = (position: number) => String(position + 1).padStart(2, '0')

/** A body part's code begins with its category's code, and an item's code with its part's code. */
export const categories = categoryData.map((category, position) => ({ ...category, code: two(position) }))

export const parts = categories.flatMap(category =>
  category.queues.flatMap(({ device: name, place, parts }, queue) => {
    const device = { code: category.code + two(queue), name, place }
    return Object.entries(parts).map(([name, items], position) => ({
      code: device.code + two(position),
      name,
      category,
      device,
      items
    }))
  })
)

export const items = parts.flatMap(part =>
  part.items.map((item, position) => ({ ...item, code: part.code + two(position), part }))
)

export type CatalogueItem = (typeof items)[number]
export type Device = CatalogueItem['part']['device']

export const itemWithCode = (code: string) => items.find(item => item.code === code)
