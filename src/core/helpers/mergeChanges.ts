import { isAlike, isPlain, unsigned } from './isAlike'
import { pick } from './omit'

/** Of a picture or a film: it names its file. */
export const isAddress = (text: unknown) => typeof text === 'string' && /^\S*\/\S+$/.test(text)
function addressIn(entry: unknown) {
  const address = isPlain(entry) ? entry.url : entry
  return isAddress(address) ? unsigned(address as string) : undefined
}

export const isId = (entry: unknown) => typeof entry === 'number' || (typeof entry === 'string' && /^\d+$/.test(entry))
/** The same ids, in whichever order the service gives them. */
function hasSameIds(one: unknown, other: unknown) {
  if (!Array.isArray(one) || !Array.isArray(other) || one.length !== other.length) return false
  const ids = new Set(one.map(String))
  return one.every(isId) && other.every((id) => isId(id) && ids.has(String(id)))
}

export interface Change {
  /** The names of the fields that lead there, without places in lists: ['shootings', 'price']. */
  path: string[]
  mine: unknown
  /** Undefined for an entry of a list that a colleague has removed. */
  theirs: unknown
  /** Both have changed it, each in their own way. */
  isClash: boolean
  /** Nothing of either version fits into the other. */
  cut?: Cut
  /** Where that is so, the paths of what differs, too, and goes with the same answer. */
  along?: string[][]
}

interface Cut {
  /** Who has removed an entry that the other one has changed, or replaced; nobody where the record was exchanged. */
  by?: 'me' | 'colleague' | 'both'
  /** The entry, as whoever kept it has it. */
  entry?: unknown
}

/** By a name. */
export type Groups = Record<string, readonly string[]>

interface MergeOptions {
  /**
   * What a record is known by. One that is another than before is taken or left whole; so is a list whose entries are known
   * by nothing. Pictures and films are known by their addresses.
   */
  idOf?: (entry: Record<string, unknown>) => unknown
  /** Fields that are taken over whole or not at all, like a day and its time; each by the names that lead there. */
  whole?: readonly string[]
  /**
   * Fields that mean something only together. Under a name of their own they are one value: `{ region: ['province',
   * 'city'] }`. Under the name of a field they hang on it: `{ storeId: ['studioId'] }` lets two people change a shooting
   * each in their own way, but once it is in another store, the studio of the one never comes into the other's.
   */
  together?: Groups
  /** Lists of ids, each of which is ticked by itself; named like `whole`. */
  sets?: readonly string[]
  /** Where both have changed the same, mine stays unless this is set. */
  prefersTheirs?: boolean
}

/** How the records of one form are told apart. */
function knownBy(idOf: NonNullable<MergeOptions['idOf']>) {
  const idIn = (entry: unknown) => (isPlain(entry) ? (idOf(entry) ?? '') : '')
  const keyIn = (entry: unknown) => (idIn(entry) === '' ? (addressIn(entry) ?? '') : idIn(entry))

  /** An entry without an id, as it came back with one. */
  function comesBackAs(sent: unknown, stored: unknown): boolean {
    if (Array.isArray(sent) && Array.isArray(stored)) {
      return sent.length === stored.length && sent.every((entry, place) => comesBackAs(entry, stored[place]))
    }
    if (!isPlain(sent) || !isPlain(stored)) return isAlike(sent, stored)
    return Object.entries(sent).every(([field, value]) => {
      const isGivenByService = !(field in stored) || idIn({ [field]: stored[field] }) !== ''
      return isGivenByService || comesBackAs(value, stored[field])
    })
  }

  const findIn = (list: unknown[], entry: unknown) =>
    keyIn(entry) === '' ? undefined : list.find((one) => keyIn(one) === keyIn(entry))

  return {
    keyIn,
    findIn,
    areRecords: (list: unknown): list is unknown[] => Array.isArray(list) && list.every((entry) => keyIn(entry) !== ''),
    /** Another customer, say: nothing of the one is put into the other. */
    isExchanged: (before: unknown, now: unknown) => idIn(before) !== '' && idIn(before) !== idIn(now),
    /** What is new in `own` may stand among theirs by now: a save of it has arrived, though its answer got lost. */
    recognise(own: unknown[], other: unknown[]) {
      const free = other.filter((entry) => !findIn(own, entry))
      return own.map((entry) => {
        const place = keyIn(entry) === '' ? free.findIndex((one) => comesBackAs(entry, one)) : -1
        return place < 0 ? entry : free.splice(place, 1)[0]
      })
    },
  }
}

type Fields = Record<string, unknown>

/**
 * Brings into `mine` what others have changed since `was` was read. Fields go one by one, and lists entry by entry: what
 * somebody has added, removed or moved stays so. Where one has removed what the other has changed, one of the two lists
 * stays, never a mixture. `changes` tells all that others did.
 */
export function mergeChanges<Form>(
  was: Form,
  mine: Form,
  theirs: Form,
  { idOf = ({ id }) => id, whole = [], together = {}, sets = [], prefersTheirs = false }: MergeOptions = {},
) {
  const changes: Change[] = []
  const { keyIn, findIn, areRecords, isExchanged, recognise } = knownBy(idOf)

  function note(path: string[], own: unknown, other: unknown, isClash: boolean, more: Partial<Change> = {}) {
    changes.push({ path, mine: own, theirs: other, isClash, ...more })
    return isClash && !prefersTheirs ? own : other
  }

  function merge(path: string[], before: unknown, own: unknown, other: unknown): unknown {
    if (isAlike(other, before) || isAlike(other, own)) return own
    if (hasSameIds(other, before)) return isAlike(own, before) ? other : own
    if (hasSameIds(other, own)) return own
    if (whole.includes(path.join('.'))) return note(path, own, other, !isAlike(own, before))
    if (sets.includes(path.join('.')))
      return mergeTicks(path, before as unknown[], own as unknown[], other as unknown[])
    if (areRecords(before) && areRecords(other) && Array.isArray(own)) return mergeLists(path, before, own, other)
    if (!isPlain(before) || !isPlain(own) || !isPlain(other)) return note(path, own, other, !isAlike(own, before))
    if (isExchanged(before, own) || isExchanged(before, other)) {
      const isClash = !isAlike(own, before)
      return note(path, own, other, isClash, isClash ? { cut: {} } : {})
    }
    return mergeRecords(path, before, own, other)
  }

  function mergeRecords(path: string[], before: Fields, own: Fields, other: Fields) {
    const merged = { ...own }
    const left = new Set(Object.keys({ ...own, ...other }))
    for (const [name, fields] of groupsIn(path)) {
      const members = [name, ...fields].filter((field) => left.has(field))
      Object.assign(merged, mergeGroup([...path, name], members, before, own, other))
      for (const field of members) left.delete(field)
    }
    return Object.assign(merged, mergeFields(path, [...left], before, own, other))
  }

  const mergeFields = (path: string[], fields: readonly string[], before: Fields, own: Fields, other: Fields) =>
    Object.fromEntries(fields.map((field) => [field, merge([...path, field], before[field], own[field], other[field])]))

  const groupsIn = (path: string[]) =>
    Object.entries(together).flatMap(([place, fields]) => {
      const names = place.split('.')
      const name = names.pop()!
      return isAlike(names, path) ? [[name, fields] as const] : []
    })

  /** Field by field as long as what the others hang on is the same, and nobody has removed what the other has changed. */
  function mergeGroup(path: string[], members: readonly string[], before: Fields, own: Fields, other: Fields) {
    const [was, mine, theirs] = [before, own, other].map((record) => pick(record, members)) as [Fields, Fields, Fields]
    if (isAlike(theirs, was) || isAlike(theirs, mine)) return mine
    const name = path.at(-1)!
    if (!members.includes(name)) return note(path, mine, theirs, !isAlike(mine, was)) as Fields
    const isOther = (now: Fields) =>
      isPlain(was[name])
        ? isExchanged(was[name], now[name])
        : !isAlike(was[name], now[name]) && !hasSameIds(was[name], now[name])
    const first = changes.length
    const merged = mergeFields(path.slice(0, -1), members, before, own, other)
    const exchange =
      isOther(mine) || isOther(theirs) ? { path, mine: mine[name], theirs: theirs[name], cut: {} } : undefined
    const reason = exchange ?? changes.slice(first).find(({ cut }) => cut)
    if (isAlike(mine, was) || !reason) return merged
    changes.length = first
    const differing = members.filter((field) => !isAlike(mine[field], theirs[field]))
    const along = differing.map((field) => [...path.slice(0, -1), field])
    note(reason.path, reason.mine, reason.theirs, true, { cut: reason.cut, along })
    return prefersTheirs ? theirs : mine
  }

  function mergeTicks(path: string[], before: unknown[], own: unknown[], other: unknown[]) {
    const [wasTicked, isTicked, isTheirs] = [before, own, other].map((ids) => new Set(ids.map(String)))
    const kept = own.filter((id) => isTheirs!.has(String(id)) || !wasTicked!.has(String(id)))
    const added = other.filter((id) => !wasTicked!.has(String(id)) && !isTicked!.has(String(id)))
    return kept.length === own.length && !added.length ? own : note(path, own, [...kept, ...added], false)
  }

  function mergeLists(path: string[], before: unknown[], mine: unknown[], other: unknown[]) {
    const own = recognise(mine, other)
    if (isAlike(own, other)) return own
    const cut = cutIn(before, own, other)
    if (cut) return note(path, own, other, true, { cut })
    const kept = own.flatMap((entry) => {
      const old = findIn(before, entry)
      const now = findIn(other, entry)
      if (old && now) return [merge(path, old, entry, now)]
      if (old) note(path, entry, undefined, false)
      return old ? [] : [entry]
    })
    const added = other.filter((entry) => !findIn(before, entry) && !findIn(own, entry))
    for (const entry of added) note(path, undefined, entry, false)

    const common = (list: unknown[]) => list.filter((entry) => findIn(before, entry) && findIn(own, entry)).map(keyIn)
    const hasMoved = !isAlike(common(before), common(own))
    return hasMoved ? [...kept, ...added] : inTheirOrder(kept, added, other)
  }

  /** An entry that one has removed and the other has changed, or that each has replaced by another one; pictures are many. */
  function cutIn(before: unknown[], own: unknown[], other: unknown[]): Cut | undefined {
    const isNew = (entry: unknown) => addressIn(entry) === undefined && !findIn(before, entry)
    const hasOwn = (list: unknown[], beside: unknown[]) => list.some((entry) => isNew(entry) && !findIn(beside, entry))
    const areBothNew = hasOwn(own, other) && hasOwn(other, own)
    for (const entry of before) {
      const [here, there] = [findIn(own, entry), findIn(other, entry)]
      if (!here && !there && areBothNew) return { by: 'both', entry }
      if (!here && there && !isAlike(there, entry)) return { by: 'me', entry: there }
      if (here && !there && !isAlike(here, entry)) return { by: 'colleague', entry: here }
    }
    return undefined
  }

  /** What is new here stays behind what it stood behind. */
  function inTheirOrder(kept: unknown[], added: unknown[], other: unknown[]) {
    const all = [...kept, ...added]
    const ordered = other.map((entry) => findIn(all, entry)).filter(Boolean)
    for (const [place, entry] of kept.entries()) {
      if (!ordered.includes(entry)) ordered.splice(ordered.indexOf(kept[place - 1]) + 1, 0, entry)
    }
    return ordered
  }

  return { merged: merge([], was, mine, theirs) as Form, changes }
}
