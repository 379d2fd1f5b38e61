let trouble = ''
let tell: ((text: string) => void) | undefined

/** Hears once, in words for the user, that data cannot be saved. */
export function onStorageTrouble(fn: (text: string) => void) {
  tell = fn
  if (trouble) fn(trouble)
}

export function reportTrouble(error: unknown) {
  if (trouble) return
  trouble =
    error instanceof Error && error.name === 'QuotaExceededError'
      ? '手机存储空间已满，新内容暂时无法保存。已保存的内容不受影响，请清理空间后重新打开应用。'
      : '手机暂时无法保存数据，新内容在关闭应用后可能丢失。请检查浏览器是否处于无痕模式。'
  tell?.(trouble)
}
