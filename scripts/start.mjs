import { rmSync } from 'node:fs'
import { createInterface } from 'node:readline'
import { parseArgs } from 'node:util'
import { build, launcher } from './build.mjs'
import { installBrowser, installPackages } from './install.mjs'
import { start, stopAll } from './run.mjs'

const usage = `Usage: npm start -- [options]

  --no-window  only serve the page, for any browser
  --port N     port of the page on this computer
  --dev        show every change to the code at once
  --fresh      begin with new demo data
  --plain      answer only what the real services are known to`

function fail(sentence, exitCode = 1) {
  console.error(sentence)
  process.exit(exitCode)
}

function readOptions() {
  const options = {
    'no-window': { type: 'boolean' },
    port: { type: 'string' },
    fresh: { type: 'boolean' },
    plain: { type: 'boolean' },
    dev: { type: 'boolean' },
  }
  try {
    return parseArgs({ options }).values
  } catch (error) {
    return fail(`${error.message}\n\n${usage}`)
  }
}

const { port, fresh, plain, dev, 'no-window': noWindow } = readOptions()
if (port && !(Number(port) >= 1024 && Number(port) < 65536)) fail('--port takes a number from 1024 to 65535.')
const hasDisplay = process.platform !== 'linux' || process.env.DISPLAY || process.env.WAYLAND_DISPLAY
const wantsWindow = !noWindow && Boolean(hasDisplay)

installPackages()
const { becomeOnlyInstance, findBrowser, freePort, prepareFolder, readSettings } = await launcher().catch((error) =>
  fail(error.message),
)

/** Runs a part of the product as a program of its own; it ends when the channel to this one closes. */
const startPart = (args, ...output) => start(process.execPath, args, { stdio: ['ignore', ...output, 'ipc'] })
const hostProgram = '.cache/programs/host.js'
const peersProgram = dev
  ? ['node_modules/tsx/dist/cli.mjs', 'watch', '--clear-screen=false', 'peers/main.ts']
  : ['.cache/programs/peers.js']

const failToStart = (error) => fail(error.message, error.exitCode)
const { host } = await readSettings('settings.json').catch(failToStart)
await prepareFolder('.demo').catch(failToStart)
let client
const showWindow = () => {
  // Started once more, the host brings its open window to the front.
  if (client && wantsWindow) startPart([hostProgram], 'ignore', 'ignore')
}
if (!(await becomeOnlyInstance('.demo', showWindow))) fail('Sorvane影楼 is running already.', 0)

// The demo studio starts beside everything else. Its ports stay when a change starts it anew.
const studio = '.demo/studio'
if (fresh) rmSync(studio, { recursive: true, force: true })
const peersPort = await freePort()
const peersOptions = ['--folder', studio, '--port', peersPort, '--image-port', await freePort()]
if (plain) peersOptions.push('--plain')
const peers = startPart([...peersProgram, ...peersOptions], 'pipe', 'inherit')
void peers.ended.then(() => {
  console.error('The servers of the demo studio have broken down.')
  return stopAll(1)
})
const peersAnswer = new Promise((resolve) => {
  createInterface({ input: peers.child.stdout }).on('line', (line) =>
    line.startsWith('peers ready') ? resolve(line.split(' ').at(-1)) : console.log(line),
  )
})

let isBuilt = true
const installing = wantsWindow && installBrowser(host.browser)
const page = dev
  ? { ok: true }
  : await build(() => {
      isBuilt = false
      console.log('Building the page …')
    })
// A computer that has shown the client before opens its window while the rest is looked after.
const hasBrowser = isBuilt && (await findBrowser(host.browser).catch(() => undefined))
const problem = !hasBrowser && (await installing)
if (problem || !page.ok) {
  console.error(
    problem ? `${problem}\nOr run "npm start -- --no-window" and open the page in any other browser.` : page.output,
  )
  await stopAll(1)
}

const hostOptions = [
  '--peers',
  `http://127.0.0.1:${peersPort}`,
  '--await-peers',
  ...(port ? ['--port', port] : []),
  ...(wantsWindow ? [] : ['--no-window']),
  ...(dev ? ['--dev'] : []),
]
client = startPart([hostProgram, ...hostOptions], 'inherit', 'inherit')
void peersAnswer.then((releaseKey) => client.child.send(releaseKey, () => {})) // a host that has ended says why itself
await stopAll((await client.ended) ?? 1)
