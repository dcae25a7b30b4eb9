import { onBeforeUnmount, ref } from 'vue'
import { importStages, queuedUploads, uploadProgress, type UploadProgress } from '@/common/imports/imports'
import { holdWindowWhile } from './closeGuard'

const queuedBatches = () => importStages.flatMap((stage) => queuedUploads(stage).get() ?? []).length

/** The uploads of the stage lists in this window, which report them through the session store. */
export function useUploads() {
  /** One row per batch, newest first. */
  const batches = ref<UploadProgress[]>([])
  const isBusy = ref(false)

  function readProgress() {
    batches.value = importStages
      .flatMap((stage) => uploadProgress(stage).get() ?? [])
      .sort((one, other) => other.id.localeCompare(one.id))
    isBusy.value = queuedBatches() > 0
  }
  readProgress()
  for (const stage of importStages) {
    onBeforeUnmount(uploadProgress(stage).onOwnChange(readProgress))
    onBeforeUnmount(queuedUploads(stage).onOwnChange(readProgress))
  }

  holdWindowWhile(() => queuedBatches() > 0)
  return { batches, isBusy }
}
