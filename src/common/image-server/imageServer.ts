import type { ApiReply } from '@/core/request'
import { userInfo } from '@/core/session'

/**
 * The address of a path on the studio's image server, a computer in the studio's own network; undefined when the store
 * has none.
 */
export async function imageServerAddress(path: string): Promise<string | undefined> {
  const imgServer = userInfo()?.imgServer
  return imgServer ? `http://${imgServer}${path}` : undefined
}

/** An `envelope` for work that the image server has taken on with any answer, even an empty one. */
export const anyReply = (body: unknown): ApiReply =>
  typeof body === 'object' && body ? (body as ApiReply) : { code: NaN, msg: '', data: null }
