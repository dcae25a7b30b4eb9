import { useTimeoutFn } from '@vueuse/core'
import { computed, reactive, ref } from 'vue'
import { cloudStates, useImageServer } from '@/common/image-server'
import { signedInUser } from '@/common/session'
import { runAction, useAnswer, usePolling } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { whileBusy } from '@/core/presses'
import type { RowAction } from '../row-actions/rowAction'
import type { StageScreen } from '../stage-list/useStageList'
import type { StageRow } from '../stages'
import { loadCloudCounts, recordPush, recordPushes, startPush, type PushRecord } from './cloud.api'

const { nothingImported, notPushed, waiting, pushing, pushed } = cloudStates.codes

const buttonTexts: Record<number, string> = {
  [waiting]: '等待上传',
  [pushing]: '上传中',
  [pushed]: '在线查看',
}

function usePushStart({ stage, list }: StageScreen) {
  return async (record: PushRecord) => {
    const result = await startPush(record, stage.photoStage)
    if (!result.ok) toast.error('上传失败')
    await list.refresh()
  }
}

/** The rows' cloud button. After a push the list follows its rows until none of them is on its way any more. */
export function useCloud(screen: StageScreen): RowAction {
  const { stage, list } = screen
  const imageServer = useImageServer()
  const showCloud = useAnswer(() => import('./CloudDialog.vue'))
  const start = usePushStart(screen)

  /** Rounds whose push is recorded, until the list knows of it. */
  const starting = reactive(new Set<string>())
  const stateOf = (row: StageRow) => (starting.has(row.arrangeNum) ? pushing : Number(row.pushYunStatus))

  const isFollowing = ref(false)
  const isOnItsWay = computed(() => list.rows.some((row) => stateOf(row) === pushing))
  const followSoon = useTimeoutFn(() => (isFollowing.value = true), 5000, { immediate: false })
  async function follow() {
    await list.refresh()
    isFollowing.value = isOnItsWay.value
  }
  usePolling(follow, 10_000, () => isFollowing.value)

  async function push(row: StageRow, count: number) {
    if (!count) return void toast.warning('可上传云端的照片数量为0')
    const recorded = await recordPush(row, stage.photoStage, count)
    if (!recorded.ok) return list.refresh()
    starting.add(row.arrangeNum)
    followSoon.start()
    await start({ orderId: row.orderId, growNum: row.growNum, id: recorded.data.id })
    starting.delete(row.arrangeNum)
  }

  async function open(row: StageRow) {
    const state = stateOf(row)
    if (state !== pushing && !(await imageServer.ready())) return
    // there is nothing to open, but it may have got further since the list was loaded
    if (state === pushing || state === waiting) return list.refresh()
    if (state === pushed) return showCloud({ row, stage })
    const counts = await whileBusy(() => loadCloudCounts(row, stage.photoStage))
    if (!counts.ok) return
    if (await showCloud({ row, stage, counts: counts.data })) await push(row, counts.data.unFinishCount)
    else if (counts.data.pushingCount) await list.refresh()
  }

  return {
    text: (row) => buttonTexts[stateOf(row)] ?? '上传云端',
    right: `${stage.key}_pushYun`,
    shown: () => signedInUser().imgServer,
    disabled: (row) => stateOf(row) === nothingImported,
    run: open,
  }
}

/** Pushes those of the ticked rounds that wait for it; the upload queue shows how they get on. */
export function useBatchPush(screen: StageScreen) {
  const { stage, list } = screen
  const imageServer = useImageServer()
  const start = usePushStart(screen)

  return async (ticked: StageRow[]) => {
    if (!ticked.length) return void toast.warning('请选择订单')
    const rows = ticked.filter(({ pushYunStatus }) => Number(pushYunStatus) === notPushed)
    const text = `已选${ticked.length}条，其中可上传云端${rows.length}条`
    if (!(await ask(text, { title: '温馨提示', type: 'info', cancel: '' }))) return
    if (!rows.length) toast.warning('可批量上传云端的数量为0')
    if (!rows.length || !(await imageServer.ready())) return
    const isRecorded = await runAction({
      send: () => recordPushes(rows, stage.photoStage),
      okText: '批量操作成功！可前往上传队列中查看进度！',
      after: start,
    })
    if (!isRecorded) await list.refresh()
  }
}
