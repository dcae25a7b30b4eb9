import { askWhether, toast } from '../feedback'
import { isAlike, isPlain } from '../helpers/isAlike'
import { isAddress, isId, mergeChanges, type Change, type Groups } from '../helpers/mergeChanges'
import { textOf } from '../helpers/textOf'
import { gone, mapData, notSent, type CallResult } from '../request'

export type Texts = Record<string, (value: never) => string | undefined>

export interface SharedRecord<Form> {
  /** As it was when the user began. */
  was: Form
  mine: Form
  /** Reads it again. Nothing: it is gone. */
  read: () => Promise<CallResult<Form | null | undefined>>
  /**
   * By field, in the user's words: `{ head: '订单', 'head.remark': '备注' }`. Others, and empty ones, change unmentioned;
   * '' is the record itself.
   */
  labels: Record<string, string>
  /** How values read that aren't words themselves, if they can; such a field is taken as a whole, like a day and its time. */
  texts?: Texts
  /** Fields that mean something only together, by what they are or what they hang on, as `mergeChanges` tells. */
  together?: Groups
  /** Lists of ids, such as ticked rights: colleagues' ticks and the user's go together. */
  sets?: readonly string[]
  /** What it and the entries of its lists are known by; `id` unless given. Pictures and films are known by their addresses. */
  idOf?: (entry: Record<string, unknown>) => unknown
  /** What a save without an answer wanted: where the record is so by now, that is no colleague's doing. */
  sent?: Form
  /** Fields that are chosen rather than typed: a number there is a code, and tells the user nothing. */
  chosen?: readonly string[]
  /** For a verdict on what `mine` shows: where that has changed, it comes back with the changes in it, and `isHeld`. */
  judges?: boolean
}

/** What one's own save without an answer has brought in was there, as it were. */
function withOwn<Form>(sent: Form, was: Form, now: Form) {
  const fields = Object.entries(now as object).map(([field, value]) => {
    const isOwn = isAlike(value, sent[field as keyof Form])
    return [field, isOwn ? value : was[field as keyof Form]]
  })
  return { ...was, ...Object.fromEntries(fields) } as Form
}

/** A record that the service has nothing of any more was deleted: nobody else tells the user. */
export function tellIfGone(result: CallResult<unknown>): undefined {
  if (!result.ok && result.isEmpty) toast.warning('该内容不存在或已删除')
}

/**
 * For a record that is saved whole, right before its save: reads it again and takes in what colleagues have changed since
 * the user began, so that nothing of theirs is taken back. It tells of that, and asks only where both have changed the
 * same. Save `mine` then, as a change of `was`, by `sendChange`. Undefined when it couldn't be read, or the user wants to
 * look first. A `useFormDialog` does all this by itself.
 */
export async function takeInChanges<Form>(record: SharedRecord<Form>) {
  const { read, sent, sets, idOf, judges, together } = record
  const now = await read()
  if (!now.ok || !now.data) return tellIfGone(now.ok ? gone : now)
  const was = sent ? withOwn(sent, record.was, now.data) : record.was
  const options = { idOf, sets, together, whole: Object.keys(record.texts ?? {}) }
  let { merged, changes } = mergeChanges(was, record.mine, now.data, options)
  const clashes = changes.filter(({ isClash }) => isClash)
  if (clashes.length) {
    const text = `您打开之后，同事也修改了${told(clashes, record) || '内容'}。保存哪一个？`
    const keepsMine = await askWhether(text, { yes: '保存我的', no: '保留同事的' })
    if (keepsMine === undefined) return undefined
    if (!keepsMine)
      ({ merged, changes } = mergeChanges(was, record.mine, now.data, { ...options, prefersTheirs: true }))
  }
  const isHeld = Boolean(judges) && changes.length > 0
  const others = told(
    changes.filter(({ isClash }) => !isClash),
    record,
  )
  if (isHeld) toast.warning(`同事刚修改了${others || '内容'}，本次尚未提交。请核对后再操作`)
  else if (others) toast.info(`同事刚修改了${others}，已为您保留`, { isCarriedOn: true })
  return { was: now.data, mine: merged, isHeld }
}

/** What a save `wanted` that got no answer: it may be stored by now, and is the `sent` of the next one. */
export const unanswered = <Form>(result: CallResult<unknown>, wanted: Form) =>
  !result.ok && result.why === 'failed' ? wanted : undefined

/**
 * Sends a change of a stored record. One without an answer may be sent again, and is done again then: a colleague may have
 * changed the record since.
 */
export async function sendChange<Result extends CallResult<unknown>>(sent: Promise<Result>) {
  const result = await sent
  if (result.ok) return result
  result.end?.()
  return { ...result, again: undefined, end: undefined }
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
const isNothing = (value: unknown) => value === undefined || value === null

type Words = Pick<SharedRecord<never>, 'labels' | 'texts' | 'chosen'>
/** The fields that changed, and of those that both have changed what the user decides on, as far as it can be read. */
function told(changes: Change[], { labels, texts = {}, chosen = [] }: Words) {
  const labelOf = (path: string[]) =>
    [...path, ''].map((_, cut) => labels[path.slice(0, path.length - cut).join('.')]).find(isNamed)

  function versionsOf({ path, mine, theirs }: Change) {
    const field = path.join('.')
    const read = (texts[field] as ((value: unknown) => string | undefined) | undefined) ?? readable
    const versions = [mine, theirs].map((value) => (isNothing(value) ? '' : read(value)))
    const isCode = !texts[field] && chosen.includes(field) && versions.every((text) => /^\d*$/.test(text ?? ''))
    const [own, other] = apart(versions[0] ?? '', versions[1] ?? '')
    return isCode || versions.includes(undefined) || own === other ? '' : `您：${own || '空'}，同事：${other || '空'}`
  }

  const words = changes.flatMap((change) => {
    const { path, isClash, cut, along = [] } = change
    const known = labelOf(path)
    if (!known) return []
    if (!isClash) return known
    const others = new Set(along.map(labelOf).filter((label) => label && label !== known))
    if (cut?.by) others.add(`其余${known}`)
    const details = [
      cut?.by ? cutWords[cut.by](nameOf(cut.entry)) : versionsOf(change),
      others.size && `连同${[...others].join('、')}`,
    ].filter(Boolean)
    return details.length ? `${known}（${details.join('；')}）` : known
  })
  return [...new Set(words)].join('、')
}

const cutWords = {
  me: (name: string) => `您删除了${name}，同事修改了它`,
  colleague: (name: string) => `同事删除了${name}，您修改了它`,
  both: (name: string) => `您和同事都更换了${name}`,
}
function nameOf(entry: unknown) {
  const name = readable(entry)
  return name ? `「${name}」` : '其中一项'
}

/** Of a record its name. Nobody can compare the addresses of pictures, or a list of ids. */
function readable(value: unknown): string | undefined {
  if (typeof value === 'number') return String(value)
  if (typeof value === 'string') return isAddress(value) ? undefined : textOf(value)
  if (Array.isArray(value)) {
    const names = value.map((entry) => (isId(entry) ? undefined : readable(entry)))
    return names.every(Boolean) ? names.join('、') : undefined
  }
  const names = isPlain(value) ? Object.entries(value).filter(([field]) => /name$/i.test(field)) : []
  return names.map(([, name]) => name).find((name) => typeof name === 'string' && name !== '') as string | undefined
}

const longestText = 30
/** Two versions side by side: of long ones the place where they part. */
function apart(...texts: [string, string]) {
  const isLong = texts.some(({ length }) => length > longestText)
  const parting = texts[0].split('').findIndex((letter, place) => letter !== texts[1][place])
  const start = isLong ? Math.max(0, (parting < 0 ? texts[0].length : parting) - 6) : 0
  return texts.map((text) => {
    const end = start + longestText
    return `${start ? '…' : ''}${text.slice(start, end)}${text.length > end ? '…' : ''}`
  })
}
