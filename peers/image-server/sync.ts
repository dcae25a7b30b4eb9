import { taskTypes } from '../../facts/photos'
import { stageListPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { keyOf } from '../common/orders/records'
import { inGroup, outOfReach } from '../common/organisation/access'
import { openTasksOf, photoFigures } from '../common/stages/photoFigures'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { addUploadRecord, workFrom } from './tasks'

/** Nothing to do is no refusal: the reply names no task, and says why. */
const noTask = (msg: string) => ok({ recordId: '', msg })

function syncTo(call: Call, storeId: unknown) {
  const { status } = call.body
  const round = findRound(call, call.body)
  const target = inGroup(call, storeId)
  if (!round) return orderGone
  if (!target) return outOfReach()
  if (!target.hasImageServer) return noTask(`${target.name}没有图片服务器`)
  if (openTasksOf(call, round, status, taskTypes.sync).some(({ syncStoreId }) => syncStoreId === target.id)) {
    return noTask('这些照片已在同步队列中')
  }
  const { notSyncImgNum, notSyncVideoNum } = photoFigures(call, round, status, target.id)
  const imgNum = notSyncImgNum + notSyncVideoNum
  if (!imgNum) return noTask('没有需要同步的照片和视频')
  const sync = { type: taskTypes.sync, syncStoreId: target.id, imgNum, ...workFrom(Date.now(), imgNum) }
  const { id } = addUploadRecord(call, { ...keyOf(round), status, ...sync })
  return ok({ recordId: id, msg: '正在同步，您可以在同步队列查看' })
}

export const syncEndpoints = [
  route('post', 'sync/imgToLocalStore', stageListPages, (call) => syncTo(call, call.store.id)),
  route('post', 'sync/imgToOtherStore', stageListPages, (call) =>
    call.body.storeId ? syncTo(call, call.body.storeId) : refuse('请选择门店'),
  ),
]
