import { join } from 'node:path'
import { Hono } from 'hono'
import type { UpgradeWebSocket } from 'hono/ws'
import { createCloud } from './cloud'
import { cloudAddress } from './cloud/policy'
import type { Service } from './common/area'
import { admit } from './common/organisation/access'
import type { Clerk } from './common/organisation/records'
import { flagsOf } from './common/organisation/shownMenu'
import { cleared } from './common/stages/records'
import { demoFiles, demoFilesAddress } from './demo-files'
import { demoPhotoFile } from './demo-files/photos'
import { openDisk } from './image-server/disk'
import { showMedia } from './image-server/pictures'
import { advanceTasks } from './image-server/tasks'
import { CallLog } from './kernel/callLog'
import type { Services } from './kernel/endpoint'
import { createFamily } from './kernel/family'
import { openFiles, serveFile } from './kernel/files'
import { readTold } from './kernel/told'
import { createMarketSite } from './market-site'
import { marketSiteAddress } from './marketing/customerPage'
import { exchangeAddress } from './messaging/chat'
import { createChatExchange } from './messaging/chat/exchange'
import { routes, services as servicesByName } from './services'
import { createReminderSocket } from './shell/reminders/socket'
import { fileFolderPicture } from './showcase/tree/uploads'
import { pushedAddress } from './stages/mediaRows'
import { openRecords } from './studio'

export interface PeersOptions {
  /** Folder in which records and uploads survive a restart; without one they live in memory. */
  folder?: string
  signingText: string
  /** Host and port at which the image server's stand-in answers. */
  imageServer?: string
  tell?: (line: string) => void
  /** Answers only what this table tells, in the form of `told.ts`; without one, all that it can. */
  known?: string
  /** Does no save twice, and says so. */
  keepsKeys?: boolean
  /** Opens the service's end of a WebSocket. */
  upgradeWebSocket: UpgradeWebSocket
}

/**
 * The stand-ins of all server families, under the fixed paths by which the page reaches them; the image server stands
 * apart, as in a studio's network.
 */
export function createPeers({
  folder,
  signingText,
  imageServer = '',
  tell = () => {},
  known,
  keepsKeys = true,
  upgradeWebSocket,
}: PeersOptions) {
  const records = openRecords(folder && join(folder, 'records.jsonl'))
  const files = openFiles('/uploadFile/stored', folder && join(folder, 'files'))
  const disk = openDisk(folder && join(folder, 'photos'))
  const services: Services = {
    imageServer,
    disk,
    tell,
    files,
    collections: records.allCollections,
    callLog: new CallLog(),
  }

  const app = new Hono()
  const imageServerApp = new Hono()
  for (const server of [app, imageServerApp]) {
    server.use((_, next) => {
      advanceTasks(records)
      return next()
    })
  }
  // with a further part, a file is a download of that name
  app.get('/uploadFile/stored/:name/:savedAs?', ({ req }) => {
    const { name, savedAs } = req.param()
    const reply = files.serve(name, req.header('range'))
    if (savedAs && reply.ok)
      reply.headers.set('Content-Disposition', `attachment; filename*=UTF-8''${encodeURIComponent(savedAs)}`)
    return reply
  })
  app.get(`${demoFilesAddress}/photos/:name`, async ({ req, body }) => {
    const path = await disk.pathOf(demoPhotoFile(parseInt(req.param('name'))), 'large')
    return path ? serveFile(path, 'photo.jpg', req.header('range')) : body(null, 404)
  })
  app.route(demoFilesAddress, demoFiles)
  app.route(
    pushedAddress,
    showMedia(records, disk, ({ inCloud }) => inCloud),
  )
  app.route(
    cloudAddress,
    createCloud(records, files, (file) => fileFolderPicture(records, file)),
  )
  app.route(marketSiteAddress, createMarketSite(records, services))
  const reminders = createReminderSocket(records, upgradeWebSocket)
  app.get('/crmApi/websocket/message/:token', reminders.answer)

  const chats = createChatExchange(records, upgradeWebSocket)
  app.get(exchangeAddress, chats.answer)

  const told = known === undefined ? undefined : readTold(known)
  /** What somebody may do, as the services say it. */
  function rightsOf(clerk: Readonly<Clerk>) {
    const reply = { data: { authPer: flagsOf(records, clerk) } }
    const cut = told?.('sorvane/permission/getPermissionCss')?.(reply) as typeof reply | undefined
    return (cut ?? reply).data.authPer
  }
  function serve(server: Hono, service: Service) {
    const { isSigned, ...manner } = servicesByName[service]
    const options = { ...manner, told, keepsKeys, signingText: isSigned ? signingText : undefined }
    server.use(`${manner.address}/*`, createFamily(records, services, routes[service], admit, options))
  }
  for (const service of Object.keys(servicesByName) as Service[]) if (service !== 'imageServer') serve(app, service)

  app.notFound((context) => {
    tell(`没有这个接口：${context.req.method} ${context.req.path}`)
    return context.json({ code: 404, msg: `没有这个接口：${context.req.path}` }, 404)
  })
  app.onError((error, context) => {
    console.error(context.req.path, error)
    return context.json({ code: 500, msg: '服务器内部错误' }, 500)
  })
  imageServerApp.route(
    '/',
    showMedia(records, disk, ({ isDel, syncStoreIds }) => isDel !== cleared || syncStoreIds.length > 0),
  )
  serve(imageServerApp, 'imageServer')
  return {
    app,
    imageServerApp,
    records,
    services,
    rightsOf,
    remind: () => reminders.remind(),
    breakChats: chats.breakOff,
  }
}
