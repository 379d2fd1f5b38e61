import { defineAsyncComponent } from 'vue'
import { ask } from '../dialogs'
import { takeAnswer } from '../testAnswers'

const ScannerSheet = defineAsyncComponent(() => import('./ScannerSheet.vue'))

/** The text of a bar code or QR code before the camera; undefined when the user gives up. */
export async function scanCode(title = '扫一扫'): Promise<string | undefined> {
  const given = takeAnswer<string>('scan')
  return given ? given.value : ask(ScannerSheet, { title })
}
