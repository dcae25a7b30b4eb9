import { fork, type ChildProcess } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { once } from 'node:events'
import { mkdir, rm } from 'node:fs/promises'
import { availableParallelism } from 'node:os'
import { extname, join } from 'node:path'
import type { PhotoCopies } from '../../src/core/host/bridge'

/** The other processors are left to whoever sits at the computer. */
const mostAtOnce = Math.min(4, Math.max(1, Math.floor(availableParallelism() / 2)))
const patience = 120_000
const restAfter = 60_000

function startCopier() {
  const copier = fork(join(import.meta.dirname, 'copyPhoto.mjs'), {
    execArgv: [],
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
  })
  copier.on('error', () => {}) // whoever waits for it hears of that
  copier.unref()
  copier.channel?.unref()
  return copier
}

/** What went wrong, or the empty text. Rejects when the process is of no more use. */
async function ask(copier: ChildProcess, order: PhotoCopies & { path: string }) {
  const over = new AbortController()
  const timer = setTimeout(() => over.abort(), patience)
  try {
    copier.send(order)
    const died = once(copier, 'exit', over).then(() => Promise.reject(new Error('解码程序已退出')))
    const [problem] = await Promise.race([once(copier, 'message', over), died])
    return problem as string
  } finally {
    clearTimeout(timer)
    over.abort()
  }
}

/** Makes copies in the order in which they are asked for, into a folder that it empties before the first. */
export function createPhotoCopier(folder: string) {
  const idle: ChildProcess[] = []
  const waiting: (() => void)[] = []
  let free = mostAtOnce
  let emptied: Promise<void> | undefined
  let resting: NodeJS.Timeout | undefined

  async function copy(path: string) {
    await (emptied ??= rm(folder, { recursive: true, force: true }).catch(() => {}))
    await mkdir(folder, { recursive: true })
    const newFile = () => join(folder, randomUUID() + extname(path)) // browsers tell a file's type by its name
    const copies = { sample: newFile(), thumbnail: newFile() }
    const rested = idle.pop()
    const copier = rested?.connected ? rested : startCopier()
    const problem = await ask(copier, { path, ...copies }).then(
      (told) => (idle.push(copier), told),
      (error: Error) => (copier.kill('SIGKILL'), error.message),
    )
    if (!problem) return copies
    await Promise.all(Object.values(copies).map((half) => rm(half, { force: true })))
    throw new Error(problem)
  }

  return async function copyPhoto(path: string): Promise<PhotoCopies> {
    clearTimeout(resting)
    if (free) free--
    else await new Promise<void>((turn) => waiting.push(turn))
    try {
      return await copy(path)
    } finally {
      const next = waiting.shift()
      if (next) next()
      else if (++free === mostAtOnce)
        resting = setTimeout(() => idle.splice(0).forEach((copier) => copier.kill()), restAfter).unref()
    }
  }
}
