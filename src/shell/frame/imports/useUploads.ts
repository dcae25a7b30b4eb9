import { computed, onBeforeUnmount, onMounted, ref } from 'vue'
import { useFailureRecords } from '@/common/image-server'
import {
  importStages,
  queuedUploads,
  refusedUploads,
  runningUploads,
  uploadProgress,
  userKeyOf,
  type UploadProgress,
} from '@/common/imports/imports'
import { signedInUser } from '@/common/session'
import { ask, toast } from '@/core/feedback'
import { holdWindowWhile } from './closeGuard'

const isOver = ({ state }: UploadProgress) => state === 'done' || state === 'failed'

function keepRows(isKept: (row: UploadProgress) => boolean) {
  for (const stage of importStages) uploadProgress(stage).set((uploadProgress(stage).get() ?? []).filter(isKept))
}

/** What a reload has cut short doesn't run any more, whatever the session store says. */
function dropStaleUploads() {
  keepRows((row) => isOver(row) || runningUploads.has(row.id))
  for (const queue of importStages.map(queuedUploads))
    queue.set((queue.get() ?? []).filter(({ timestamp }) => runningUploads.has(timestamp)))
}

/** Only the databases know: a killed browser loses the last of what it wrote to the local store. */
async function recoverImports() {
  const headers = `importDataBatchDb${userKeyOf(signedInUser())}`
  if ((await indexedDB.databases()).some(({ name }) => name === headers))
    await (await import('@/stages')).recoverImports()
}

/** The uploads of the stage lists in this window, which report them through the session store. */
export function useUploads() {
  /** One row per batch, newest first. */
  const batches = ref<UploadProgress[]>([])

  function readProgress() {
    batches.value = importStages
      .flatMap((stage) => uploadProgress(stage).get() ?? [])
      .sort((one, other) => other.id.localeCompare(one.id))
  }
  dropStaleUploads()
  readProgress()
  for (const stage of importStages) onBeforeUnmount(uploadProgress(stage).onOwnChange(readProgress))
  onMounted(() => void recoverImports().catch(console.error))

  const showFailures = useFailureRecords()
  onBeforeUnmount(refusedUploads.on((id) => showFailures({ id })).off)

  holdWindowWhile('stageLists', () => runningUploads.size > 0)

  return {
    batches,
    isBusy: computed(() => runningUploads.size > 0),
    hasFailures: computed(() => batches.value.some(({ state }) => state === 'failed')),
    hasEnded: computed(() => batches.value.some(isOver)),
    showFailures,
    canStop: ({ id }: UploadProgress) => runningUploads.has(id),
    async stop({ id, customerName, percent }: UploadProgress) {
      // once all is sent only the waiting ends: the import is still followed, without holding the window
      if (
        percent === 100 ||
        (await ask(`确定取消 ${customerName} 的这次导入？`, { confirm: '取消导入', cancel: '继续导入' }))
      )
        await runningUploads.get(id)?.()
    },
    async clearEnded() {
      if (await ask('是否清空当前导入进度记录?')) keepRows((row) => !isOver(row))
      else toast.info('已取消')
    },
  }
}
