import { rmSync } from 'node:fs'
import { createInterface } from 'node:readline'
import { parseArgs } from 'node:util'
import { build } from './build.mjs'
import { installBrowser, installPackages } from './install.mjs'
import { start, stopAll } from './run.mjs'

const usage = `Usage: npm start -- [options]

  --no-window  only serve the page, for any browser
  --port N     port of the page on this computer
  --fresh      begin with new demo data`

function fail(sentence, exitCode = 1) {
  console.error(sentence)
  process.exit(exitCode)
}

function readOptions() {
  const options = { 'no-window': { type: 'boolean' }, port: { type: 'string' }, fresh: { type: 'boolean' } }
  try {
    return parseArgs({ options }).values
  } catch (error) {
    return fail(`${error.message}\n\n${usage}`)
  }
}

const { port, fresh, 'no-window': noWindow } = readOptions()
if (port && !(Number(port) >= 1024 && Number(port) < 65536)) fail('--port takes a number from 1024 to 65535.')
const hasDisplay = process.platform !== 'linux' || process.env.DISPLAY || process.env.WAYLAND_DISPLAY
const wantsWindow = !noWindow && Boolean(hasDisplay)

installPackages()
const { register } = await import('tsx/esm/api')
register()
const { becomeOnlyInstance } = await import('../host/instance.ts')
const { prepareFolder } = await import('../host/startError.ts')
const { readSettings } = await import('../host/settings.ts')
const { demoAccounts, demoPassword } = await import('../peers/organisation/records.ts')

/** Runs a part of the product as a program of its own; it ends when the channel to this one closes. */
const startPart = (file, args, ...output) =>
  start(process.execPath, ['--import', 'tsx', file, ...args], { stdio: ['ignore', ...output, 'ipc'] })

const failToStart = (error) => fail(error.message, error.exitCode)
const { host } = await readSettings('settings.json').catch(failToStart)
await prepareFolder('.demo').catch(failToStart)
let client
const showWindow = () => {
  // Started once more, the host brings its open window to the front.
  if (client && wantsWindow) startPart('host/main.ts', [], 'ignore', 'ignore')
}
if (!(await becomeOnlyInstance('.demo', showWindow))) fail('Sorvane影楼 is running already.', 0)

const problem = wantsWindow && (await installBrowser(host.browser))
if (problem) fail(`${problem}\nOr run "npm start -- --no-window" and open the page in any other browser.`)
const { ok, output } = await build(() => console.log('Building the page …'))
if (!ok) fail(output)

const studio = '.demo/studio'
if (fresh) rmSync(studio, { recursive: true, force: true })
const peers = startPart('peers/main.ts', ['--folder', studio], 'pipe', 'inherit')
void peers.ended.then(() => {
  console.error('The servers of the demo studio have broken down.')
  return stopAll(1)
})
const peersAddress = await new Promise((resolve) => {
  createInterface({ input: peers.child.stdout }).on('line', (line) => {
    const [, address] = /^peers ready at (.+)/.exec(line) ?? []
    if (address) resolve(address)
    else console.log(line)
  })
})

const accounts = demoAccounts.map(({ role, account }) => `${account} (${role})`).join(', ')
console.log(`Demo accounts: ${accounts}; password ${demoPassword}`)
const hostOptions = [
  '--peers',
  peersAddress,
  ...(port ? ['--port', port] : []),
  ...(wantsWindow ? [] : ['--no-window']),
]
client = startPart('host/main.ts', hostOptions, 'inherit', 'inherit')
await stopAll((await client.ended) ?? 1)
