import { onBeforeUnmount, ref } from 'vue'
import { importStages, type UploadProgress } from '@/common/imports/imports'
import { sessionStore } from '@/core/storage'
import { holdWindowWhile } from './closeGuard'

const queuedBatches = () => importStages.flatMap((stage) => sessionStore.get(`fileArr-${stage}`) ?? []).length

/** The uploads of the stage lists in this window, which report them through the session store. */
export function useUploads() {
  /** One row per batch, newest first. */
  const batches = ref<UploadProgress[]>([])
  const isBusy = ref(false)

  function readProgress() {
    batches.value = importStages
      .flatMap((stage) => sessionStore.get(`percentArr-${stage}`) ?? [])
      .sort((one, other) => other.id.localeCompare(one.id))
    isBusy.value = queuedBatches() > 0
  }
  readProgress()
  window.addEventListener('setItem', readProgress)
  onBeforeUnmount(() => window.removeEventListener('setItem', readProgress))

  holdWindowWhile(() => queuedBatches() > 0)
  return { batches, isBusy }
}
