import { promiseTimeout } from '@vueuse/core'
import { ask, toast } from '../feedback'
import { behindCover, whileBusy } from '../presses'
import { mapData, notSent, untold, type CallResult } from '../request'

/** What a closer look has found, in a sentence; nothing where all is well. */
export type Loss = Promise<CallResult<string | false | undefined>>

interface Deed {
  /**
   * Why it must not be done: 该记录已有退款，不能删除. Nothing is done before that is known, and what has come about
   * while the user was asked counts, too.
   */
  rule?: () => Loss
  /**
   * What hangs on it: “布光”下还有 3 门课程。 The user may do it, knowing that, and needn't wait long. It says what is
   * there; what becomes of that is the service's.
   */
  loss?: () => Loss
  /** That is money: another sum than the user has agreed to is another question. */
  isMoney?: boolean
  /** The question before it; what hangs on it stands before that. */
  ask?: string | false
  /** It is asked only where something hangs on it. */
  atOnce?: boolean
  askTitle?: string
  declinedText?: string
}

interface Action<T> extends Deed {
  /** Why the action can't run, shown as a warning: nothing ticked, say. */
  check?: () => string | undefined
  send: () => Promise<CallResult<T>>
  /** Told after success; true stands for the service's own words. */
  okText?: string | true
  /** Runs after success: reload the list. */
  after?: (data: T) => unknown
}

type Unlooked = { rule?: undefined; loss?: undefined }

/**
 * Checks, asks, sends, tells and reloads. True when the action was done. The button that started it is busy until then,
 * and the second click of a double click reaches neither it nor the row that has moved into its place.
 *
 * It concerns what was chosen when it was started: take that from the screen before, as a value. By the time it is sent,
 * the screen may show something else.
 */
export const runAction = <T>(action: Action<T> & ({ ask: string } | Unlooked)) => whileBusy(() => run(action))

/** `runAction` for what is gone afterwards: it has words for the question. */
export const runDelete = <T>(action: Action<T> & ({ ask?: string } | Unlooked)) =>
  whileBusy(() => run({ declinedText: '已取消删除', ...action, ...(action.ask === undefined && usualQuestion) }))

const usualQuestion = { ask: '您确认删除吗？', askTitle: '友情提示' }

const unknownLoss = '暂时查不到是否会影响其他数据。'
/** For how long a look may hold up the user, in ms, who can decide without a loss. */
const longest = 8000
const soon = (look: Loss) => Promise.race([look, promiseTimeout(longest).then(() => untold)])

/** Who isn't told has to know that, and decides: they wouldn't be told next time either. Undefined where no answer came. */
function textOf(found: Awaited<Loss> | undefined) {
  if (!found || (!found.ok && found.isEmpty)) return ''
  if (found.ok) return found.data || ''
  return found.why === 'refused' ? unknownLoss : undefined
}

/** What there is to know about a deed; undefined where it must not be done, or nobody can say yet whether it may. */
async function lookInto({ rule, loss }: Deed) {
  const ruled = await rule?.()
  const reason = textOf(ruled)
  if (ruled?.ok && reason) return void toast.warning(reason)
  return reason === '' ? textOf(loss && (await soon(loss()))) : reason
}

/** Nothing is done that mustn't be, or that the user hasn't agreed to: `agreed` is what they have been told so far. */
async function mayDo(deed: Deed, agreed?: string): Promise<boolean> {
  const found = await (deed.rule || deed.loss ? behindCover(() => lookInto(deed)) : '')
  if (found === undefined) return false
  const isAsked = found ? found !== agreed : agreed === undefined && !deed.atOnce && deed.ask
  if (!isAsked) return true
  if (await ask(found + deed.ask, { title: deed.askTitle })) {
    return deed.rule || deed.isMoney ? mayDo(deed, found) : true
  }
  if (deed.declinedText) toast.info(deed.declinedText)
  return false
}

/** A `loss` by several looks: one that was refused counts only where the others have found nothing to say. */
export function lossOfAll(looks: CallResult<unknown>[], found: string | false): Awaited<Loss> {
  const missing = looks.find((look) => !look.ok && !look.isEmpty && !(found && look.why === 'refused'))
  return missing ? mapData(missing, () => undefined) : { ok: true, data: found, msg: '' }
}

/**
 * For a save that would lose something, or must not be made, which a closer look alone shows.
 *
 *     save: (form, row) => sendKnowing({ loss: () => lossWithout(form.people, row), ask: '仍要保存吗？' }, () => saveExam(form))
 */
export const sendKnowing = async <T>(
  deed: Pick<Deed, 'rule' | 'loss'> & { ask: string },
  send: () => Promise<CallResult<T>>,
): Promise<CallResult<T>> => ((await mayDo({ ...deed, atOnce: true })) ? send() : notSent)

async function run<T>(action: Action<T>): Promise<boolean> {
  const obstacle = action.check?.()
  if (obstacle) {
    toast.warning(obstacle)
    return false
  }
  if (!(await mayDo(action))) return false
  const result = await action.send()
  if (!result.ok) return false
  const okText = action.okText === true ? result.msg : action.okText
  if (okText) toast.success(okText)
  await action.after?.(result.data)
  return true
}
