import { askWhether, toast } from '../feedback'
import { mergeChanges, type Change } from '../helpers/mergeChanges'
import { mapData, notSent, type CallResult } from '../request'

export type Texts = Record<string, (value: never) => string | undefined>

export interface SharedRecord<Form> {
  /** As it was when the user began. */
  was: Form
  mine: Form
  /** Reads it again. */
  read: () => Promise<CallResult<Form>>
  /** By field, in the user's words: `{ head: '订单', 'head.remark': '备注' }`. Others, and empty ones, change unmentioned. */
  labels: Record<string, string>
  /** How values read that aren't words themselves, if they can; such a field is taken as a whole, like a day and its time. */
  texts?: Texts
  /** Lists of ids, such as ticked rights: colleagues' ticks and the user's go together. */
  sets?: readonly string[]
  /** What the entries of its lists are known by; `id` unless given. */
  idOf?: (entry: Record<string, unknown>) => unknown
}

/**
 * For a record that is saved whole, right before its save: reads it again and takes in what colleagues have changed since
 * the user began, so that nothing of theirs is taken back. It tells of that, and asks only where both have changed the
 * same. Save `mine` then, as a change of `was`, by `sendChange`. Undefined when it couldn't be read, or the user wants to
 * look first.
 */
export async function takeInChanges<Form>({ was, mine, read, labels, texts = {}, sets, idOf }: SharedRecord<Form>) {
  const now = await read()
  if (!now.ok) return undefined
  const options = { idOf, sets, whole: Object.keys(texts) }
  let { merged, changes } = mergeChanges(was, mine, now.data, options)
  const clashes = changes.filter(({ isClash }) => isClash)
  if (clashes.length) {
    const text = `您打开之后，同事也修改了${told(clashes, labels, texts)}。保存哪一个？`
    const keepsMine = await askWhether(text, { yes: '保存我的', no: '保留同事的' })
    if (keepsMine === undefined) return undefined
    if (!keepsMine) ({ merged, changes } = mergeChanges(was, mine, now.data, { ...options, prefersTheirs: true }))
  }
  const others = told(
    changes.filter(({ isClash }) => !isClash),
    labels,
    texts,
  )
  if (others) toast.info(`同事刚修改了${others}，已为您保留`, { isCarriedOn: true })
  return { was: now.data, mine: merged }
}

/**
 * Sends a change of a stored record. One without an answer may be sent again, and is done again then: a colleague may have
 * changed the record since.
 */
export async function sendChange<Result extends CallResult<unknown>>(sent: Promise<Result>) {
  const result = await sent
  if (!result.ok) result.wasDone?.()
  return result
}

interface SharedText {
  /** What the text is to the user: 备注. */
  label: string
  /** As the list has loaded it. */
  was: string | null | undefined
  text: string
  /** Reads it again; undefined where its row isn't found any more. */
  read: () => Promise<CallResult<string | null | undefined>>
  save: () => Promise<CallResult<unknown>>
  /** Shows what a colleague has written, since the user leaves it at that. */
  reload: () => unknown
}

/** For a text that is saved by itself in a row, by a `RowInput`: one that a colleague has written meanwhile isn't lost unasked. */
export async function saveSharedText({
  label,
  was,
  text,
  read,
  save,
  reload,
}: SharedText): Promise<CallResult<unknown>> {
  const taken = await takeInChanges({
    was: { text: was ?? '' },
    mine: { text },
    read: async () => mapData(await read(), (now) => ({ text: (now === undefined ? was : now) ?? '' })),
    labels: { text: label },
  })
  if (taken?.mine.text === text) return sendChange(save())
  if (taken) void reload()
  return notSent
}

const isNamed = (label?: string) => label !== undefined

function told(changes: Change[], labels: Record<string, string>, texts: Texts) {
  const words = changes.flatMap(({ path, mine, theirs, isClash }) => {
    const known = path.map((_, place) => labels[path.slice(0, path.length - place).join('.')]).find(isNamed)
    if (!known) return isClash ? ['其他内容'] : []
    const textOf = texts[path.join('.')] as ((value: unknown) => string) | undefined
    const values = [mine, theirs].map((value) => (value !== undefined && textOf ? textOf(value) : value))
    const isShort = values.every((value) => /^(string|number)$/.test(typeof value) && `${value as string}`.length < 30)
    return isClash && isShort
      ? `${known}（您：${(values[0] as string) || '空'}，同事：${(values[1] as string) || '空'}）`
      : known
  })
  return [...new Set(words)].join('、')
}
