import { rm } from 'node:fs/promises'
import { type Server, connect, createServer } from 'node:net'
import { userInfo } from 'node:os'
import { basename, join } from 'node:path'

/** Where the running client listens for further starts by the same user. */
const doorOf = (profile: string) =>
  process.platform === 'win32'
    ? `\\\\.\\pipe\\sorvane-studio-${userInfo().username}-${basename(profile)}`
    : join(profile, 'start.sock')

/**
 * Makes this start the only one for the profile. When the client runs already, it is told to come to the front, and the
 * answer is undefined.
 */
export async function becomeOnlyInstance(profile: string, onFurtherStart: () => void): Promise<Server | undefined> {
  const door = doorOf(profile)
  const server = createServer((socket) => {
    socket.on('error', () => {}) // the other start has gone already
    socket.end()
    onFurtherStart()
  })
  for (;;) {
    const isFirst = await new Promise<boolean>((resolve, reject) => {
      server.once('error', (error: NodeJS.ErrnoException) =>
        error.code === 'EADDRINUSE' ? resolve(false) : reject(error),
      )
      server.listen(door, () => resolve(true))
    })
    if (isFirst) return server
    if (await answers(door)) return undefined
    await rm(door, { force: true }) // left behind by a client that was killed
  }
}

const answers = (door: string) =>
  new Promise<boolean>((resolve) => {
    const socket = connect(door)
    socket.on('connect', () => resolve(true))
    socket.on('error', () => resolve(false))
    socket.resume()
  })
