import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Area } from '../common/area'
import { ok, route, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { seedPrintService, type PrintJob, type PrintService } from './records'

const read = (file: string) => readFileSync(join(import.meta.dirname, file), 'utf8')
const serviceOf = ({ collection }: Pick<Call, 'collection'>) => collection('printService').find(1)!
const asScript = (value: unknown) => JSON.stringify(value).replaceAll('<', '\\u003c')

/** Like the real one, the script knows the printers of the moment and speaks to its service directly. */
function script(call: Call) {
  const { isInstalled, printers } = serviceOf(call)
  if (!isInstalled) return new Response(null, { status: 404 })
  const facts = { printers: printers.map(({ name }) => name), jobs: new URL('prints', call.request.url).href }
  return new Response(`{ const facts = ${asScript(facts)}\n${read('service.js')} }`, {
    headers: { 'content-type': 'text/javascript; charset=utf-8', 'cache-control': 'no-store' },
  })
}

function takeJob(call: Call<Pick<PrintJob, 'calls'>>) {
  const { calls } = call.body
  const printer = calls.find((one) => one[0] === 'SET_PRINTER_INDEX')?.[1] ?? ''
  const isPrinted = serviceOf(call).printers.some(({ name, hasPaper }) => name === printer && hasPaper)
  const { id } = call.collection('printJobs').insert({ time: momentText(), printer, calls, isPrinted })
  const { origin, pathname } = new URL(call.request.url)
  call.services.tell(`${printer}${isPrinted ? '已打印' : '缺纸'}：${origin}${pathname}`)
  return Response.json({ id, isPrinted }, { headers: { 'access-control-allow-origin': '*' } })
}

/** Jobs hold markup from whoever sent them: no script but the page's own runs here. */
function sheets(call: Call) {
  const nonce = randomUUID()
  const facts = { service: serviceOf(call), jobs: call.collection('printJobs').all().slice(-20).toReversed() }
  const page = `${read('sheets.html')}<script nonce="${nonce}">const facts = ${asScript(facts)}\n${read('sheets.js')}</script>`
  const headers = {
    'content-type': 'text/html; charset=utf-8',
    'content-security-policy': `script-src 'nonce-${nonce}'`,
  }
  return new Response(page, { headers })
}

function change({ collection, body: { isInstalled, printers } }: Call<PrintService>) {
  collection('printService').patch(1, { isInstalled, printers })
  return ok()
}

function installer({ collection }: Call) {
  collection('printService').patch(1, { isInstalled: true })
  const headers = { 'content-disposition': 'attachment; filename="print-service.txt"' }
  return new Response('演示用的打印控件无需安装，现在已经可以打印。\n', { headers })
}

/** Stands in for the local print service. "demo/prints" shows what has come out of its printers. */
export const printService: Area = {
  name: 'printService',
  seeds: { printers: seedPrintService },
  endpoints: {
    openPlatform: [
      route('get', 'demo/printService', 'open', script),
      route('put', 'demo/printService', 'open', change),
      route('get', 'demo/printService/installer', 'open', installer),
      route('post', 'demo/prints', 'open', takeJob),
      route('get', 'demo/prints', 'open', sheets),
    ],
  },
}
