import { ask, toast } from '../feedback'
import { whileBusy } from '../presses'
import { mapData, notSent, unlessRefused, type CallResult } from '../request'

/** A sentence, or a question where nothing else is asked; nothing where all is well. */
export type Loss = Promise<CallResult<string | false | undefined>>

interface Action<T> {
  /** Why the action can't run, shown as a warning: nothing ticked, say. */
  check?: () => string | undefined
  /** The question before it runs. */
  ask?: string | false
  askTitle?: string
  declinedText?: string
  /**
   * What hangs on it and shows on a closer look alone: “布光”下还有 3 门课程。 It is looked up first, and stands before the
   * question. It says what is there; what becomes of that is the service's.
   */
  loss?: () => Loss
  send: () => Promise<CallResult<T>>
  /** Told after success; true stands for the service's own words. */
  okText?: string | true
  /** Runs after success: reload the list. */
  after?: (data: T) => unknown
}

/**
 * Checks, asks, sends, tells and reloads. True when the action was done. The button that started it is busy until then,
 * and the second click of a double click reaches neither it nor the row that has moved into its place.
 */
export const runAction = <T>(action: Action<T>) => whileBusy(() => run(action))

const usualQuestion = { ask: '您确认删除吗？', askTitle: '友情提示' }

/** `runAction` for what is gone afterwards: it asks by itself, unless `ask` is false, and has words for it. */
export const runDelete = <T>(action: Action<T>) =>
  runAction({ declinedText: '已取消删除', ...action, ...(action.ask === undefined && usualQuestion) })

const unknownLoss = '暂时查不到是否会影响其他数据。'
/** For how long a look may hold up the user, who can decide without it. */
const longestLook = 8000

/** Whoever isn't told what hangs on it has to know that. While the service can't be reached, nothing goes out anyway. */
async function lookAt(loss: Loss) {
  let timer = 0
  const tooLong = new Promise<undefined>((resolve) => (timer = window.setTimeout(resolve, longestLook)))
  const found = await Promise.race([loss, tooLong]).finally(() => window.clearTimeout(timer))
  const isUnknown = !found || (!found.ok && found.why === 'refused')
  return isUnknown ? { ok: true as const, data: unknownLoss } : unlessRefused(found)
}

/** A `loss` by several looks: one that was refused counts only where the others have found nothing to say. */
export function lossOfAll(looks: CallResult<unknown>[], found: string | false): Awaited<Loss> {
  const missing = looks.find((look) => !look.ok && !look.isEmpty && !(found && look.why === 'refused'))
  return missing ? mapData(missing, () => undefined) : { ok: true, data: found, msg: '' }
}

/**
 * For a save that would lose something, which a closer look alone shows: `loss` answers with a question where there is
 * something. An action has a `loss` of its own.
 *
 *     save: (form, row) => sendKnowing(lossWithout(form.people, row), () => saveExam(form, row.id))
 */
export async function sendKnowing<T>(loss: Loss, send: () => Promise<CallResult<T>>): Promise<CallResult<T>> {
  const found = await lookAt(loss)
  if (!found.ok) return notSent
  const question = found.data === unknownLoss ? `${unknownLoss}仍要继续吗？` : found.data
  return !question || (await ask(question)) ? send() : notSent
}

async function run<T>(action: Action<T>): Promise<boolean> {
  const obstacle = action.check?.()
  if (obstacle) {
    toast.warning(obstacle)
    return false
  }
  const loss = action.loss && (await lookAt(action.loss()))
  if (loss && !loss.ok) return false
  const question = loss?.data ? loss.data + (action.ask || usualQuestion.ask) : action.ask
  if (question && !(await ask(question, { title: action.askTitle }))) {
    if (action.declinedText) toast.info(action.declinedText)
    return false
  }
  const result = await action.send()
  if (!result.ok) return false
  const okText = action.okText === true ? result.msg : action.okText
  if (okText) toast.success(okText)
  await action.after?.(result.data)
  return true
}
