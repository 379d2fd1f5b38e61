import { categories as categoryData } from './data/catalogue'

const twoDigitCode = (position: number) => String(position + 1).padStart(2, '0')

/** A body part's code begins with its category's code, and an item's code with its part's code. */
export const examCategories = categoryData.map((category, position) => ({
  ...category,
  code: twoDigitCode(position)
}))

export const bodyParts = examCategories.flatMap(category =>
  category.queues.flatMap(({ device: name, place, parts }, queueIndex) => {
    const device = { code: category.code + twoDigitCode(queueIndex), name, place }
    return Object.entries(parts).map(([name, items], position) => ({
      code: device.code + twoDigitCode(position),
      name,
      category,
      device,
      items
    }))
  })
)

export const examItems = bodyParts.flatMap(part =>
  part.items.map((item, position) => ({ ...item, code: part.code + twoDigitCode(position), part }))
)

export type CatalogueItem = (typeof examItems)[number]
export type Device = CatalogueItem['part']['device']

export const findExamItem = (code: string) => examItems.find(item => item.code === code)
