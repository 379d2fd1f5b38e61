/** Prints why tests were skipped, and ends the output of a test run with one plain line: "12 passed, 0 failed". */
export default class SummaryReporter {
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
    const countByState = (/** @type {string} */ state) =>
      tests.filter(test => test.result().state === state).length
    const brokenFiles = modules.filter(module => module.errors().length > 0)
    const failedCount = countByState('failed') + brokenFiles.length + strayErrors.length
    const skippedCount = tests.length - countByState('passed') - countByState('failed')
    const skippedText = skippedCount ? `, ${skippedCount} skipped` : ''
    console.log(`${countByState('passed')} passed, ${failedCount} failed${skippedText}`)
  }
}
