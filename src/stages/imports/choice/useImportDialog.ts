import { nextTick, onScopeDispose, ref, shallowRef } from 'vue'
import { uploadProgress, type UploadProgress } from '@/common/imports/imports'
import { ask, notify, tell, toast } from '@/core/feedback'
import { once } from '@/core/helpers/turns'
import { plainImport } from '../../importKinds'
import { withKind, type ImportPlan } from '../batch/importBatch'
import { importFiles, type Begun } from '../batch/importFiles'
import { rowIdOf } from '../sending/uploadRow'
import { sortOut, type ChosenFile, type PickedFile } from './fileRules'

/** From the choice of files to the moment when they are on their way; to cloud storage, until they have arrived. */
export function useImportDialog(
  plan: ImportPlan,
  { onBegun, close }: { onBegun: (files: ChosenFile[]) => Promise<void>; close: () => void },
) {
  const kind = ref(plainImport)
  const isStarting = ref(false)
  /** A choice that couldn't be started. */
  const kept = shallowRef<{ files: ChosenFile[]; problem: string }>()
  const sending = shallowRef<Begun>()
  const progress = shallowRef<UploadProgress>()

  const rows = uploadProgress(plan.stage)
  const readProgress = () =>
    (progress.value = sending.value && rows.get()?.find(({ id }) => id === rowIdOf(sending.value!.batch)))
  onScopeDispose(rows.onOwnChange(readProgress))

  async function follow(begun: Begun) {
    sending.value = begun
    readProgress()
    const outcome = await begun.ended
    if (outcome === 'done') await tell('导入完成')
    if (outcome === 'unknown')
      await tell('照片已上传，但暂时连不上服务器。连上后会自动完成导入，您可以在右下角悬浮球查看结果')
    close()
  }

  const begin = once(isStarting)((chosen: ChosenFile[]) =>
    importFiles(withKind(plan, kind.value), chosen, () => onBegun(chosen)),
  )

  async function start(chosen: ChosenFile[]) {
    const begun = await begin(chosen)
    if (!begun) return
    kept.value = 'problem' in begun ? { files: chosen, problem: begun.problem } : undefined
    if ('problem' in begun) return
    if (plan.way === 'cloud') await follow(begun)
    else close()
  }

  async function take(picked: PickedFile[]) {
    const { files, refusals } = sortOut(plan.stage, plan.way, picked)
    for (const { title, text } of refusals) {
      notify(title, text)
      await nextTick() // the next one is placed beside it only once it is shown
    }
    if (files.length) await start(files)
    else toast.warning('可导入的照片数量为0')
  }

  async function mayClose() {
    if (!sending.value) return true
    if (!(await ask('照片还在上传，确定取消本次导入？', { confirm: '取消导入', cancel: '继续上传' }))) return false
    await sending.value.stop?.()
    return true
  }

  return { kind, isStarting, kept, progress, take, retry: () => start(kept.value!.files), mayClose }
}
