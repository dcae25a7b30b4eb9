import { Hono } from 'hono'
import type { UpgradeWebSocket } from 'hono/ws'
import { join } from 'node:path'
import { createCloud } from './cloud'
import { cloudAddress } from './cloud/policy'
import { crmApi } from './crmApi'
import { createReminderSocket } from './crmApi/reminderSocket'
import { demoFiles, demoFilesAddress } from './demoFiles'
import { erpApi } from './erpApi'
import { groupOrderSystem } from './groupOrderSystem'
import { imageServer as imageServerEndpoints } from './imageServer'
import type { Services } from './kernel/endpoint'
import { createFamily } from './kernel/family'
import { openFiles } from './kernel/files'
import { marketing, openPlatform } from './openPlatform'
import { openRecords } from './records'
import { storeApi } from './storeApi'
import { marketingUploads, uploads } from './uploads'

export interface PeersOptions {
  /** Folder in which records and uploads survive a restart; without one they live in memory. */
  folder?: string
  signingText: string
  /** Host and port at which the image server's stand-in answers. */
  imageServer?: string
  tell?: (line: string) => void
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
  upgradeWebSocket,
}: PeersOptions) {
  const records = openRecords(folder && join(folder, 'records.jsonl'))
  const files = openFiles('/uploadFile/stored', folder && join(folder, 'files'))
  const services: Services = { imageServer, tell, files }
  const signed = { signingText }

  const app = new Hono()
  app.get('/uploadFile/stored/:name', ({ req }) => files.serve(req.param('name'), req.header('range')))
  app.route(demoFilesAddress, demoFiles)
  app.route(cloudAddress, createCloud(records, files))
  app.route('/storeApi', createFamily(records, services, storeApi, signed))
  app.route('/erpApi', createFamily(records, services, erpApi, signed))
  const reminders = createReminderSocket(records, upgradeWebSocket)
  app.get('/crmApi/websocket/message/:token', reminders.answer)
  app.route('/crmApi', createFamily(records, services, crmApi, signed))
  app.route('/groupOrderSystem', createFamily(records, services, groupOrderSystem, signed))
  app.route('/kestrow_open_platform/renren-fast', createFamily(records, services, marketing, { okCode: 0 }))
  app.route('/kestrow_open_platform', createFamily(records, services, openPlatform))
  app.route('/uploadFile', createFamily(records, services, uploads))
  app.route('/market_c_new', createFamily(records, services, marketingUploads, { okCode: 0 }))

  app.notFound((context) => {
    tell(`没有这个接口：${context.req.method} ${context.req.path}`)
    return context.json({ code: 404, msg: `没有这个接口：${context.req.path}` }, 404)
  })
  app.onError((error, context) => {
    console.error(context.req.path, error)
    return context.json({ code: 500, msg: '服务器内部错误' }, 500)
  })
  const imageServerApp = createFamily(records, services, imageServerEndpoints)
  return { app, imageServerApp, records, remind: () => reminders.remind() }
}
