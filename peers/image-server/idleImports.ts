import { photoStages, taskStates, taskTypes } from '../../facts/photos'
import { keyOf } from '../common/orders/records'
import { mediaOf } from '../common/stages/photoFigures'
import { blankUploadRecord } from '../common/stages/records'
import { colleague } from '../customers/demoPeople'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { minutesAgo } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { refusalOfImport } from '../stages/applyResult'
import { importers } from '../stages/menu'
import { addUploadRecord, advanceTasks } from './tasks'

const runningIn = ({ collection }: Studio, storeId: number) =>
  collection('uploadRecords').where({ storeId, type: taskTypes.import, importStatus: taskStates.running })

const minute = 60_000

/** The task waits in the queue for a minute, and until the imports whose end is known are over. */
function addIdleImport(
  call: Call<{ orderId?: number; growNum?: number; status?: string; imgNum?: number; folderPath?: string }>,
) {
  const { status, imgNum, folderPath } = call.body
  const refusal = refusalOfImport(call, call.body)
  if (refusal) return refusal
  if (!folderPath || !Number(imgNum)) return refuse('请选择有照片的文件夹')
  const place = { ...keyOf(call.body), status: Number(status), folderPath }
  if (call.collection('uploadRecords').where({ ...place, importStatus: taskStates.waiting }).length)
    return refuse('该文件夹已经在排队等待导入')
  const turn = Math.max(Date.now() + minute, ...runningIn(call, call.store.id).map(({ endsAt }) => endsAt))
  addUploadRecord(call, { ...place, imgNum, startsAt: turn, endsAt: turn })
  return ok()
}

export const idleImportEndpoints = [
  route('post', 'imgServer/getImportCount', importers, (call) => ok(runningIn(call, call.store.id).length)),
  route('post', 'imgServer/addFreeImport', importers, addIdleImport),
]

const busyStore = 2

/** The second store's server begins with more imports than it should have at once; every minute one of them ends. */
export function seedRunningImports(studio: Studio) {
  const { collection } = studio
  const own = collection('rounds')
    .where({ delType: 0 })
    .filter(({ orderId }) => collection('orders').find(orderId)!.storeId === busyStore)
    .flatMap((round) =>
      [photoStages.shooting, photoStages.beginner].map((stage) => mediaOf(studio, round, stage).photos),
    )
    .filter((photos) => photos.length)
  // Clients remember unfinished imports by their numbers, so a fresh studio gives out none that an earlier one has used.
  const firstId = Math.floor(Date.now() / 1000)
  for (let turn = 0; turn < 6; turn++) {
    const imported = own.at(-1 - (turn % own.length))!
    collection('uploadRecords').save({
      ...blankUploadRecord,
      id: firstId + turn,
      ...keyOf(imported[0]!),
      status: imported[0]!.status,
      storeId: busyStore,
      clerkId: colleague(studio, busyStore, '摄影师', turn).clerkId,
      imgNum: imported.length,
      importStatus: taskStates.running,
      uploadTime: minutesAgo(9 - turn),
      startsAt: Date.now() - (9 - turn) * minute,
      endsAt: Date.now() + (turn + 1) * minute,
    })
  }
}

/** For whoever won't wait for them. */
export function endDemoImports(studio: Studio) {
  for (const { id, endsAt } of runningIn(studio, busyStore))
    if (endsAt) studio.collection('uploadRecords').patch(id, { endsAt: Date.now() })
  advanceTasks(studio)
}
