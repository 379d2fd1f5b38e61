import { usePage } from '@/shell/page'
import { closeWindow, openWindow } from '@/shell/windows'

/** Returns a function that opens the library of diagnoses. `take` gets the name that the user chooses there. */
export function useDiagnosisLibrary(take: (name: string) => void): () => void {
  usePage().on('chooseZhenDuan', ({ zhenDuanMC }) => {
    take(zhenDuanMC)
    closeWindow('ZhenDuanKuContainer')
  })
  return () => openWindow({ page: 'html/DrUnion/NewGY/ZhenDuanKuContainer' })
}
