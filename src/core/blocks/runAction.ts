import { ask, toast } from '../feedback'
import { whileBusy } from '../presses'
import { notSent, unlessRefused, type CallResult } from '../request'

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

/**
 * For a save that would lose something, which a closer look alone shows: `loss` answers with a question where there is
 * something. Nothing goes out while nobody knows; a service that keeps it from this user decides by itself. An action has a
 * `loss` of its own.
 *
 *     save: (form, row) => sendKnowing(lossWithout(form.people, row), () => saveExam(form, row.id))
 */
export async function sendKnowing<T>(loss: Loss, send: () => Promise<CallResult<T>>): Promise<CallResult<T>> {
  const found = unlessRefused(await loss)
  if (!found.ok) return notSent
  return !found.data || (await ask(found.data)) ? send() : notSent
}

async function run<T>(action: Action<T>): Promise<boolean> {
  const obstacle = action.check?.()
  if (obstacle) {
    toast.warning(obstacle)
    return false
  }
  const found = await action.loss?.()
  const loss = found && unlessRefused(found)
  if (loss && !loss.ok) return false
  const isKept = found && !found.ok && found.why === 'refused' // from this user: there may be something
  const question = loss?.data || isKept ? (loss?.data || '') + (action.ask || usualQuestion.ask) : action.ask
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
