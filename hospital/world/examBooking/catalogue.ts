import { categories as told } from './data/catalogue'

const two = (position: number) => String(position + 1).padStart(2, '0')

/** What can be booked. The code of a part begins with that of its category, an item's with that of its part. */
export const categories = told.map((category, position) => ({ ...category, code: two(position) }))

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
