import { usePage } from '@/shell/page'
import { closeWindow, openWindow } from '@/shell/windows'

/** Returns a function that opens the library of diagnoses. `onChoose` gets the name that the user chooses there. */
export function useDiagnosisLibrary(onChoose: (name: string) => void): () => void {
  usePage().on('chooseZhenDuan', ({ zhenDuanMC }) => {
    onChoose(zhenDuanMC)
    closeWindow('ZhenDuanKuContainer')
  })
  return () => openWindow({ page: 'html/DrUnion/NewGY/ZhenDuanKuContainer' })
}
