import { createHash } from 'node:crypto'
import { appendFile, readFile, writeFile } from 'node:fs/promises'
import { inTurn } from './inTurn'

/** More than anybody signs out of while the browser is behind with its own store. */
const kept = 1000

const hashOf = (token: string) => createHash('sha256').update(token).digest('hex')

/**
 * The sessions that were signed out on this computer, as hashes in a file. The browser writes its local store about once a
 * minute: after a power cut it brings back a session that has ended since.
 */
export function keepEndedSessions(file: string) {
  const read = () =>
    readFile(file, 'utf8').then(
      (text) => text.split('\n'),
      (error: NodeJS.ErrnoException) => {
        if (error.code === 'ENOENT') return [] as string[]
        throw error
      },
    )
  return {
    /** On the disk when it comes back. */
    add: (token: string) =>
      inTurn(file, async () => {
        const lines = await read().catch(() => [])
        if (lines.length > 2 * kept) await writeFile(file, `${lines.slice(-kept).join('\n')}\n`, { flush: true })
        // a line that a power cut has left unfinished doesn't spoil this one
        await appendFile(file, `\n${hashOf(token)}\n`, { flush: true })
      }),
    has: async (token: string) => (await read()).includes(hashOf(token)),
  }
}

export type EndedSessions = ReturnType<typeof keepEndedSessions>
