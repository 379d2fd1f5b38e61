let troubleText = ''
let onTrouble: ((text: string) => void) | undefined

/** Calls the handler once, with a text for the user, when data cannot be saved. */
export function onStorageTrouble(handler: (text: string) => void) {
  onTrouble = handler
  if (troubleText) handler(troubleText)
}

export function reportStorageTrouble(error: unknown) {
  if (troubleText) return
  troubleText =
    error instanceof Error && error.name === 'QuotaExceededError'
      ? '手机存储空间已满，未提交的内容在关闭应用后可能丢失。请先提交，再清理空间并重新打开应用。'
      : '手机上暂时无法存储数据，未提交的内容在关闭应用后可能丢失。请检查浏览器是否处于无痕模式。'
  onTrouble?.(troubleText)
}
