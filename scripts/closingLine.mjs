/** Prints why tests were skipped, and ends the output of a test run with one plain line: "12 passed, 0 failed". */
export default class ClosingLine {
  /**
   * @param {readonly import('vitest/node').TestModule[]} modules
   * @param {readonly unknown[]} strayErrors
   */
  onTestRunEnd(modules, strayErrors) {
    const tests = modules.flatMap(module => [...module.children.allTests()])
    for (const test of tests) {
      const result = test.result()
      if (result.state === 'skipped' && result.note) console.log(`Skipped "${test.name}": ${result.note}`)
    }
    const count = (/** @type {string} */ state) => tests.filter(test => test.result().state === state).length
    const brokenFiles = modules.filter(module => module.errors().length > 0)
    const failed = count('failed') + brokenFiles.length + strayErrors.length
    const skipped = tests.length - count('passed') - count('failed')
    const rest = skipped ? `, ${skipped} skipped` : ''
    console.log(`${count('passed')} passed, ${failed} failed${rest}`)
  }
}
