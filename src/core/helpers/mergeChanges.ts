import { isAlike, isPlain } from './isAlike'

/** Of a picture or a film: it names its file. */
export const isAddress = (text: unknown) => typeof text === 'string' && /^\S*\/\S+$/.test(text)
function addressIn(entry: unknown) {
  const address = isPlain(entry) ? entry.url : entry
  return isAddress(address) ? address : undefined
}

const isId = (entry: unknown) => typeof entry === 'number' || (typeof entry === 'string' && /^\d+$/.test(entry))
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
}

interface MergeOptions {
  /**
   * What a record is known by. One that is another than before is taken or left whole; so is a list whose entries are known
   * by nothing. Pictures and films are known by their addresses.
   */
  idOf?: (entry: Record<string, unknown>) => unknown
  /** Fields that are taken over whole or not at all, like a day and its time; each by the names that lead there. */
  whole?: readonly string[]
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

/**
 * Brings into `mine` what others have changed since `was` was read. Fields go one by one, and lists entry by entry: what
 * somebody has added, removed or moved stays so. `changes` tells all that others did.
 */
export function mergeChanges<Form>(
  was: Form,
  mine: Form,
  theirs: Form,
  { idOf = ({ id }) => id, whole = [], sets = [], prefersTheirs = false }: MergeOptions = {},
) {
  const changes: Change[] = []
  const { keyIn, findIn, areRecords, isExchanged, recognise } = knownBy(idOf)

  function note(path: string[], own: unknown, other: unknown, isClash: boolean) {
    changes.push({ path, mine: own, theirs: other, isClash })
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
    if (isPlain(before) && isPlain(own) && isPlain(other) && !isExchanged(before, own) && !isExchanged(before, other)) {
      const merged = { ...own }
      for (const field of Object.keys({ ...own, ...other })) {
        merged[field] = merge([...path, field], before[field], own[field], other[field])
      }
      return merged
    }
    return note(path, own, other, !isAlike(own, before))
  }

  function mergeTicks(path: string[], before: unknown[], own: unknown[], other: unknown[]) {
    const [wasTicked, isTicked, isTheirs] = [before, own, other].map((ids) => new Set(ids.map(String)))
    const kept = own.filter((id) => isTheirs!.has(String(id)) || !wasTicked!.has(String(id)))
    const added = other.filter((id) => !wasTicked!.has(String(id)) && !isTicked!.has(String(id)))
    return kept.length === own.length && !added.length ? own : note(path, own, [...kept, ...added], false)
  }

  function mergeLists(path: string[], before: unknown[], mine: unknown[], other: unknown[]) {
    const own = recognise(mine, other)
    const kept = own.flatMap((entry) => {
      const old = findIn(before, entry)
      const now = findIn(other, entry)
      if (old && now) return [merge(path, old, entry, now)]
      const isRemoved = old && note(path, entry, undefined, !isAlike(entry, old)) === undefined
      return isRemoved ? [] : [entry]
    })
    const added = other.filter((entry) => {
      if (findIn(own, entry)) return false
      const old = findIn(before, entry)
      if (!old) return note(path, undefined, entry, false)
      // one that the user has removed comes back only if they want the colleague's change of it
      return !isAlike(old, entry) && note(path, undefined, entry, true)
    })

    const common = (list: unknown[]) => list.filter((entry) => findIn(before, entry) && findIn(own, entry)).map(keyIn)
    const hasMoved = !isAlike(common(before), common(own))
    return hasMoved ? [...kept, ...added] : inTheirOrder(kept, added, other)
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
