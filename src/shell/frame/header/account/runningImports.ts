import { runningImports, runningUploads, stopAnswer, stopRequest } from '@/common/imports/imports'
import { signedInUser } from '@/common/session'
import { ask, toast } from '@/core/feedback'

const lookEvery = 300
const patience = 10_000

const windowImports = () => runningImports(signedInUser()) > 0
export const importsRun = () => windowImports() || runningUploads.size > 0

/** Leaving the store makes running imports fail; true when none run or the user accepts it. */
export const acceptsLosingImports = async () =>
  !importsRun() || ask('目前存在正在导入的订单，若继续操作，则正在的导入订单将置为导入失败！是否继续？')

/** Before another store is entered, or none. */
export const mayEndImports = async () => (await acceptsLosingImports()) && (!importsRun() || (await stopImports()))

/** Ends all running imports. False when the import window didn't answer and the user would rather stay. */
export async function stopImports(): Promise<boolean> {
  if (windowImports() && !(await stopImportWindow())) return false
  await Promise.all([...runningUploads.values()].map((stop) => stop()))
  return true
}

async function stopImportWindow(): Promise<boolean> {
  // what an earlier try left behind would count as the answer
  stopRequest.remove()
  stopAnswer.remove()
  stopRequest.set(1)
  const note = toast.info('正在停止导入，请稍候…', { duration: 0 })
  const hasStopped = await importWindowAnswers()
  note.close()
  if (hasStopped || (await ask('导入窗口没有响应，可能仍在导入。是否继续操作？'))) return true
  stopRequest.remove()
  return false
}

async function importWindowAnswers(): Promise<boolean> {
  for (let waited = 0; waited < patience; waited += lookEvery) {
    await new Promise((looked) => setTimeout(looked, lookEvery))
    if (stopAnswer.get() === 1) {
      stopAnswer.remove()
      return true
    }
  }
  return false
}
