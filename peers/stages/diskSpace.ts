import { statfs } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { ok, route } from '../kernel/endpoint'

const gigabyte = 1024 ** 3

/**
 * The studio's image server: a computer in the studio's own network. It answers at an address of its own, in plain HTTP,
 * and knows nothing of the rules by which browsers let pages of other origins read an answer.
 */
export const diskSpaceEndpoints = [
  route('get', 'img/getDiskSpace', async () => {
    const { bavail, bsize } = await statfs(tmpdir())
    return ok({ freeSpace: `${((bavail * bsize) / gigabyte).toFixed(1)}GB` })
  }),
]
