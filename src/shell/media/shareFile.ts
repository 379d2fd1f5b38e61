/** Offers a file to the phone's other apps. Where the browser can't do that, the file is saved. */
export async function shareFile(file: File): Promise<boolean> {
  const shareData = { files: [file] }
  if (!navigator.canShare?.(shareData)) return storeInDownloads(file)
  return navigator.share(shareData).then(
    () => true,
    () => false
  )
}

/** Puts a file where the phone keeps downloads and pictures. */
export function storeInDownloads(file: File): boolean {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = file.name
  link.click()
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  return true
}
