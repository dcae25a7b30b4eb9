import { stageStates } from '../../facts/orders'
import type { SoundRecord as ShownRecord } from '../../src/selection/list/selectionList.api'
import { selectionStaff } from '../common/callers'
import { keyOf, type RoundKey } from '../common/orders/records'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { filterRows, mentions, pageOf } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { ofRound } from '../stages/stageRecord'
import { selectionPage } from './menu'
import { path } from './path'

declare module '../kernel/records' {
  interface RecordKinds {
    /** What was said at a selection. Its length is in seconds, its size in bytes. */
    soundRecords: RoundKey & {
      id: number
      storeId: number
      clerkName: string
      fileName: string
      timeLength: number
      fileSize: number
      fileUrl: string
      createTime: string
    }
  }
}

function save(round: RoundKey, { collection, store, clerk, body }: Call) {
  if (!body.fileName || !body.fileUrl) return refuse('录音文件不能为空')
  collection('soundRecords').insert({
    ...keyOf(round),
    storeId: store.id,
    clerkName: clerk.name,
    fileName: String(body.fileName),
    timeLength: Number(body.timeLength) || 0,
    fileSize: Number(body.fileSize) || 0,
    fileUrl: String(body.fileUrl),
    createTime: momentText(),
  })
  return ok()
}

function list({ collection, store, body }: Call) {
  const rows = collection('soundRecords')
    .where({ storeId: store.id })
    .toReversed()
    .map((record) => {
      const order = collection('orders').find(record.orderId)
      const customerName = collection('customers').find(order?.customerId)?.name ?? ''
      return { ...record, orderNum: order?.orderNum ?? '', customerName }
    })
  const found = filterRows(rows, body, {
    queryParams: ({ orderNum, customerName, fileName }, text: string) =>
      mentions(text, orderNum, customerName, fileName),
  })
  return ok(pageOf(found satisfies ShownRecord[], body))
}

const bytesPerSecond = 32_000
const headSize = 44
const demoAddress = '/silence'

/** The demo's recordings: so many seconds of silence. */
function silence({ params }: Call) {
  const size = Math.min(Number.parseInt(params.seconds!) || 0, 600) * bytesPerSecond
  const file = Buffer.alloc(headSize + size)
  file.write('RIFF....WAVEfmt ')
  file.writeUInt32LE(file.length - 8, 4)
  file.write('1000000001000100803e0000007d000002001000', 16, 'hex') // 16 bits, one channel, 16,000 a second
  file.write('data', 36)
  file.writeUInt32LE(size, 40)
  return new Response(file, { headers: { 'content-type': 'audio/wav' } })
}

export const soundRecordEndpoints = [
  route('post', path('saveSoundRecord'), selectionStaff, ofRound(save)),
  route('post', path('getSelectSoundRecords'), selectionPage, list),
]

export const demoSoundEndpoints = [route('get', `${demoAddress}/:seconds`, 'open', silence)]

export function seedSoundRecords({ collection }: Studio) {
  const finished = collection('rounds')
    .where({ delType: 0 })
    .filter(({ stages }) => stages.select.status === stageStates.done)
    .toSorted((one, other) => one.stages.select.finished.localeCompare(other.stages.select.finished))
  for (const round of finished.slice(-8)) {
    const { storeId, orderNum } = collection('orders').find(round.orderId)!
    const { finished: createTime, clerks } = round.stages.select
    const timeLength = 95 + ((round.id * 37) % 200)
    collection('soundRecords').insert({
      ...keyOf(round),
      storeId,
      clerkName: clerks[0]?.clerkName ?? '',
      fileName: `${orderNum}-${round.growNum}-${createTime.slice(0, 16).replaceAll('-', '/')}.mp3`,
      timeLength,
      fileSize: headSize + timeLength * bytesPerSecond,
      fileUrl: `/uploadFile${demoAddress}/${timeLength}`,
      createTime,
    })
  }
}
