import { createHash } from 'node:crypto'
import { createPeers } from '../peers/app'
import { openSession } from '../peers/shell/sign-in/session'
import { upgradeInProcess } from './socket'

const signingText = 'test-signing'

/**
 * A fresh demo studio that is asked without the page, as by whoever knows an address:
 * `ask(clerkId, 'post /erpApi/product/delete', { id })`. A path without a leading "/" is one below the store service's
 * "sorvane/". Each person signs in once, at the first request.
 */
export function askStudio() {
  const { app, records, services } = createPeers({ signingText, upgradeWebSocket: upgradeInProcess })
  const tokens = new Map<number, string>()

  function tokenOf(clerkId: number) {
    const clerk = records.collection('clerks').find(clerkId)!
    const store = records.collection('stores').find(clerk.storeId)!
    if (!tokens.has(clerkId)) tokens.set(clerkId, openSession(records, { imageServer: '' }, clerk, store).erpToken)
    return tokens.get(clerkId)!
  }

  async function ask(clerkId: number, request: string, data?: object) {
    const [method = '', path = ''] = request.split(' ')
    const body = data && JSON.stringify(data)
    const sign = createHash('md5').update(`${body}${signingText}`).digest('hex')
    const response = await app.request(path.startsWith('/') ? path : `/storeApi/sorvane/${path}`, {
      method: method.toUpperCase(),
      headers: { erptoken: tokenOf(clerkId), signcheck: '1', sign },
      body,
    })
    return (await response.json()) as { code: number; msg: string; data: unknown }
  }

  return { records, services, ask }
}
