import { ref } from 'vue'
import { toast } from '@/core/feedback'
import { inTurn } from '@/core/helpers/turns'
import type { ChosenFile } from '../choice/fileRules'
import { beginOwnImport, type Outcome } from '../ending/ownImports'
import { handOver } from '../sending/handOver'
import { sendDirectly } from '../sending/sendDirectly'
import { sendToCloud } from '../sending/sendToCloud'
import { registerBatch, reportFailed, unlistedBatch, type ImportBatch, type ImportPlan } from './importBatch'

/** An import that is written down. Only those that this window sends can be followed and stopped. */
export interface Begun {
  batch: ImportBatch
  ended?: Promise<Outcome>
  stop?: () => Promise<void>
}

/** The keys of a hand-over exist once for all stages: one import is started at a time. */
export const isStartingImport = ref(false)
const starting = inTurn()

async function giveToWindow(batch: ImportBatch, files: ChosenFile[], onBegun: () => Promise<void>) {
  if (!(await handOver(batch, files))) {
    void reportFailed(batch)
    return { problem: '导入窗口没有响应，没有导入任何文件，请重试' }
  }
  await onBegun()
  return { batch }
}

async function begin(plan: ImportPlan, files: ChosenFile[], onBegun: () => Promise<void>) {
  const registered = await registerBatch(plan, files.length)
  const goesOn = !registered.ok && registered.why === 'refused' && plan.way === 'cloud'
  if (goesOn) toast.warning(registered.msg)
  else if (!registered.ok)
    return { problem: registered.why === 'refused' ? registered.msg : '接口异常，请稍后重新导入' }
  const batch = registered.ok ? registered.data : unlistedBatch(plan, files.length)
  try {
    if (plan.way === 'window') return await giveToWindow(batch, files, onBegun)
    const own = await beginOwnImport(batch, files, plan.way === 'cloud' ? sendToCloud : sendDirectly, onBegun)
    return { batch, ...own }
  } catch (error) {
    console.error(error)
    void reportFailed(batch)
    return { problem: '无法在本机保存导入记录，没有导入任何文件。请检查磁盘空间' }
  }
}

/** Puts files on their way, or says why nothing was imported. `onBegun` runs once the import is written down. */
export const importFiles = (plan: ImportPlan, files: ChosenFile[], onBegun: () => Promise<void>) =>
  starting(async (): Promise<Begun | { problem: string }> => {
    isStartingImport.value = true
    const begun = await begin(plan, files, onBegun).finally(() => (isStartingImport.value = false))
    if ('batch' in begun && plan.way !== 'cloud') toast.success('正在导入，您可以在右下角悬浮球查看进度')
    return begun
  })
