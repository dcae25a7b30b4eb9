import { userInfo } from '@/common/session'
import type { ApiReply } from '@/core/request'
import { settings } from '@/core/settings'

/**
 * The address of a path on the studio's image server, a computer in the studio's own network; undefined when the store
 * has none.
 */
export async function imageServerAddress(path: string): Promise<string | undefined> {
  const imgServer = userInfo()?.imgServer
  return imgServer ? readableAddress(`http://${imgServer}${path}`) : undefined
}

/**
 * Where the page can read what the image server has at an address: through the host, since the server itself lets no page
 * of another origin read its answers. Other addresses stay as they are, and so may those of pictures that are only shown.
 */
export function readableAddress(address: string) {
  const imgServer = userInfo()?.imgServer
  const lane = settings.lanes[`${location.origin}/imageServer/`]
  const isOnImageServer = imgServer && address.startsWith(`http://${imgServer}/`)
  return lane && isOnImageServer ? address.replace('http://', `${lane}/imageServer/`) : address
}

/** An `envelope` for work that the image server has taken on with any answer, even an empty one. */
export const anyReply = (body: unknown): ApiReply =>
  typeof body === 'object' && body ? (body as ApiReply) : { code: NaN, msg: '', data: null }
