import { defineAsyncComponent } from 'vue'
import { askInSheet } from '../dialogs'
import { takeTestAnswer } from '../testAnswers'

const ScannerSheet = defineAsyncComponent(() => import('./ScannerSheet.vue'))

/** Scans a bar code or QR code. Resolves to its text, or to undefined when the user gives up. */
export async function scanCode(title = '扫一扫'): Promise<string | undefined> {
  const testAnswer = takeTestAnswer<string>('scan')
  return testAnswer ? testAnswer.value : askInSheet(ScannerSheet, { title })
}
