import { defineAsyncComponent } from 'vue'
import { ask } from '../dialogs'
import { takeAnswer } from '../testAnswers'

const ScannerSheet = defineAsyncComponent(() => import('./ScannerSheet.vue'))

/** Scans a bar code or QR code. Resolves to its text, or to undefined when the user gives up. */
export async function scanCode(title = '扫一扫'): Promise<string | undefined> {
  const testAnswer = takeAnswer<string>('scan')
  return testAnswer ? testAnswer.value : ask(ScannerSheet, { title })
}
