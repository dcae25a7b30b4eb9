import { spawn } from 'node:child_process'

const running = new Map()
let isStopping = false

/** Starts a program that won't outlive this one; `ended` tells its exit code. */
export function start(command, args, options) {
  const child = spawn(command, args, options)
  const closed = new Promise((resolve) => child.on('close', resolve).on('error', () => resolve(null)))
  running.set(child, closed)
  // When everything is being stopped, whoever waits for one program must not go on to the next.
  const ended = closed.then((code) => running.delete(child) && (isStopping ? new Promise(() => {}) : code))
  return { child, ended }
}

/** Ends everything that was started, and then this program. */
export async function stopAll(exitCode) {
  isStopping = true
  const endAll = (signal) => {
    for (const child of running.keys()) child.kill(signal)
  }
  endAll('SIGTERM')
  setTimeout(endAll, 15_000, 'SIGKILL')
  await Promise.all(running.values())
  process.exit(exitCode)
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => void stopAll(130))
// The shell between npm and this program passes no signals on: it is just gone.
const parent = process.ppid
setInterval(() => process.ppid !== parent && stopAll(1), 1000).unref()

/** Runs a program to its end, keeping back what it prints. */
export async function run(command, args, env = {}) {
  const { child, ended } = start(command, args, {
    stdio: ['ignore', 'pipe', 'pipe'],
    env: { ...process.env, ...env },
  })
  const printed = []
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (chunk) => printed.push(chunk))
  const code = await ended
  return { ok: code === 0, output: Buffer.concat(printed).toString() }
}

/** Runs a command of an installed package, given by its path in `node_modules`. */
export const runTool = (path, ...args) => run(process.execPath, [`node_modules/${path}`, ...args])
