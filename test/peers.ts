import { makeWay } from '@/core/nextUser'
import { httpClient } from '@/core/request/send'
import { settings } from '@/core/settings'
import { createPeers, type PeersOptions } from '../peers/app'
import { demoAccounts } from '../peers/common/organisation/records'
import { openSession } from '../peers/shell/sign-in/session'
import { storedUser } from '../src/common/session'
import { sessionToken, storedRights } from '../src/core/session'
import { inProcess } from './inProcess'
import { socketsInProcess, upgradeInProcess } from './socket'

const signingText = 'test-signing'
const imageServer = 'image.test:8080'

type Change = (
  request: Request,
  served: () => Promise<Response>,
) => Response | undefined | Promise<Response | undefined>

/** For `openStudio`: the stand-ins behind all services; `change` may look at or replace what a request gets. */
export function connectPeers(change?: Change, options: Pick<PeersOptions, 'known' | 'keepsKeys'> = {}) {
  settings.signingText = signingText
  makeWay()
  localStorage.clear()
  sessionStorage.clear()
  const told: string[] = []
  const { app, imageServerApp, records, services, rightsOf, remind } = createPeers({
    signingText,
    imageServer,
    tell: (line) => told.push(line),
    upgradeWebSocket: upgradeInProcess,
    ...options,
  })
  const sockets = socketsInProcess(app)
  Object.assign(globalThis, { WebSocket: sockets.PageSocket })
  const serverOf = ({ url }: Request) => (new URL(url).host === imageServer ? imageServerApp : app)
  inProcess(httpClient, async (request) => {
    const served = async () => serverOf(request).fetch(request)
    return (await change?.(request.clone(), served)) ?? served()
  })
  return { app, records, services, rightsOf, told, remind, sockets: sockets.open }
}

/** Puts a demo user's session in place, as the sign-in leaves it. */
export function putSession(
  { records, rightsOf }: Pick<ReturnType<typeof connectPeers>, 'records' | 'rightsOf'>,
  role: '店长' | '前台' | '平台运营' = '店长',
) {
  const { account } = demoAccounts.find((demo) => demo.role === role)!
  const clerk = records.collection('clerks').where({ account })[0]!
  const user = openSession(records, { imageServer }, clerk, records.collection('stores').find(clerk.storeId)!)
  storedUser.set(user)
  sessionToken.set(user.erpToken)
  storedRights.set(rightsOf(clerk))
  return user
}
