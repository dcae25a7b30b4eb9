import type { DownloadRecord, ExportTask, TaskQuery } from '../../../src/printing/downloads/downloads.api'
import { stageListPages } from '../../common/callers'
import { own } from '../../common/organisation/access'
import type { Page } from '../../common/page'
import { isWithin } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../../kernel/lists'
import { minutesAgo, momentText } from '../../kernel/moments'
import { demoArchive } from './demoArchive'
import type { Archive } from './records'

export const archivesMenu: Page[] = [
  { directory: '流程', name: '导出记录', url: '/derivedRecord', roles: 'everybody', sort: 900 },
]

/** Exports are fetched behind the stages' lists too. */
const exportPages = ['/derivedRecord', ...stageListPages]

export const archiveStates = { packing: 0, ready: 1, expired: 2 }
const keptForDays = 7

export function stateOf({ createTime, stored, demo, packingTime, readyAt }: Archive) {
  if (createTime < minutesAgo(keptForDays * 24 * 60)) return archiveStates.expired
  const isPacked = packingTime ? readyAt !== undefined && readyAt <= Date.now() : (stored ?? demo)
  return isPacked ? archiveStates.ready : archiveStates.packing
}

/** The image server's stand-in also holds the archives of stores that have no such server. */
export const addressOf = (imageServer: string, { key, zipName }: Archive) =>
  `http://${imageServer}/img/packages/${key}/${encodeURIComponent(zipName)}`

type ListCall = Call<Partial<TaskQuery> & { deviceId?: string }>

async function taskOf({ collection, body, services }: ListCall, found: Archive): Promise<ExportTask> {
  const { id, zipName, type, exportFolder, createTime, demo, packingTime, readyAt } = found
  if (packingTime && !readyAt) collection('exportPackages').patch(id, { readyAt: Date.now() + packingTime })
  const status = stateOf(found)
  const isPacked = status !== archiveStates.packing
  return {
    id,
    zipName,
    type,
    exportFolder,
    createTime,
    status,
    clerkName: collection('clerks').find(found.clerkId)?.name ?? '',
    fileSize: isPacked && demo ? (await demoArchive(demo)).length : found.fileSize,
    downloadUrl: isPacked ? addressOf(services.imageServer, found) : '',
    downloadRecord: collection('downloadRecords').where({ downloadId: id, deviceId: body.deviceId ?? '' })[0] ?? null,
  }
}

async function list(call: ListCall) {
  const { collection, store, body } = call
  const found = filterRows(collection('exportPackages').where({ storeId: store.id }), body, {
    type: true,
    clerkId: true,
    status: (row, status: unknown) => stateOf(row) === Number(status),
    clerkIds: 'clerkId',
    queryText: (row, text: string) => mentions(text, row.zipName, ...row.keywords),
  })
    .filter(({ createTime }) => isWithin(createTime, body.date1, body.date2))
    .toSorted((one, other) => other.createTime.localeCompare(one.createTime) || other.id - one.id)
  const page = pageOf(found, body)
  return ok({ ...page, content: await Promise.all(page.content.map((row) => taskOf(call, row))) })
}

/** One record for each archive and computer, whether or not its id is sent. */
function saveRecord(call: Call<Partial<DownloadRecord>>) {
  const { downloadId, fileName, status, deviceId = '' } = call.body
  const found = own(call, 'exportPackages', downloadId)
  if (!found) return refuse('导出记录不存在')
  if (!fileName || !status) return refuse('下载记录不完整')
  const records = call.collection('downloadRecords')
  const key = { downloadId: found.id, deviceId }
  const now = momentText()
  records.save({ ...key, createTime: now, ...records.where(key)[0], fileName, status, updateTime: now })
  return ok()
}

export const archiveEndpoints = [
  route('post', 'download/list', exportPages, list),
  route('post', 'download/saveDownloadRecord', exportPages, saveRecord),
]
