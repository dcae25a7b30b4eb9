import { existsSync, readFileSync, rmSync } from 'node:fs'
import { build } from './build.mjs'
import { installBrowser, installPackages } from './install.mjs'
import { runTool } from './run.mjs'
import { checkTypes } from './types.mjs'

async function runTests(name, ...options) {
  const report = `.cache/${name}.json`
  rmSync(report, { force: true })
  const reporters = ['--silent=passed-only', '--reporter=dot', '--reporter=json', `--outputFile.json=${report}`]
  const result = await runTool('vitest/vitest.mjs', 'run', ...reporters, ...options)
  const counts = existsSync(report) ? JSON.parse(readFileSync(report, 'utf8')) : {}
  return { ...result, passed: counts.numPassedTests, failed: counts.numFailedTests }
}

async function runJourneys() {
  const problem = await browser
  if (problem) return { ok: false, output: problem }
  return runTests('journeys', '--config', 'journeys/vitest.config.ts')
}

const running = new Set()
function showRunning() {
  if (process.stdout.isTTY) process.stdout.write(`\r\x1b[K${[...running].join(', ')}${running.size ? ' …' : ''}`)
}

async function step(name, work) {
  running.add(name)
  showRunning()
  const start = Date.now()
  const { ok, output, passed = 0, failed = 0 } = await work()
  running.delete(name)
  showRunning()
  if (!ok) console.log(`\n--- ${name} ---\n${output.trim()}\n`)
  // A step that fails without a failed test counts as one.
  return { name, ok, seconds: Math.round((Date.now() - start) / 1000), passed, failed: ok ? 0 : failed || 1 }
}

async function checkSources() {
  const built = await step('build', build)
  return [
    built,
    await step('scripts', () => runTool('oxlint/bin/oxlint')),
    await step('answers', () => runTool('tsx/dist/cli.mjs', 'scripts/answers.mjs')),
    await step('templates', () => runTool('eslint/bin/eslint.js', '.', '--cache', '--cache-location', '.cache/eslint')),
    await step('format', () => runTool('oxfmt/bin/oxfmt', '--check')),
  ]
}

installPackages()
const browser = installBrowser().catch((error) => error.message)
const checks = await Promise.all([checkSources(), step('types', checkTypes)])
const steps = checks.flat()
// One after the other, and alone: each uses all processors, and a test that gets none for a minute counts as failed.
steps.push(await step('unit tests', () => runTests('unit')))
if (steps[0].ok) steps.push(await step('journeys', runJourneys))

for (const { name, ok, seconds } of steps) console.log(`${ok ? 'ok    ' : 'failed'}  ${name.padEnd(14)}${seconds} s`)
const sum = (count) => steps.reduce((total, step) => total + step[count], 0)
console.log(`${sum('passed')} passed, ${sum('failed')} failed`)
process.exitCode = sum('failed') ? 1 : 0
