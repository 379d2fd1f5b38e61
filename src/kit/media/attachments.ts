import { getEmailCachePath } from '@/script/addresses'
import { downloads } from '@/shell/downloads'
import { files } from '@/shell/files'
import { openWindow } from '@/shell/windows'

/** The name under which an attachment is saved: its own without the ending, then the last part of its address. */
export function savedName(name: string, address: string, joint = '_'): string {
  const own = name.slice(0, Math.max(0, name.lastIndexOf('.')))
  // Whoever named the file must not choose its folder.
  return (own + joint + address.split('/').at(-1)).replace(/[/\\\p{Cc}]/gu, '_')
}

/** Saves an attachment among the downloads, unless it is there, and shows them. */
export function downLoad(address: string, name: string): void {
  const savePath = getEmailCachePath() + name
  const order = { url: address, savePath, title: name, cache: true, resume: true }
  if (files.exists(savePath) || downloads.enqueue(order)) openDownloadManagerView()
}

export const openDownloadManagerView = (): void => openWindow({ page: 'html/ViewTools/Downloads_win' })
