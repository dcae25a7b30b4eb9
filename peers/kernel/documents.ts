import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

export interface Document {
  id: number
}
type Saved<T> = Readonly<T>
type New<T> = Omit<T, 'id'> & { id?: number }
type Write = (id: number, document: Document | null) => void

const nothing: ReadonlySet<number> = new Set()

function enter(index: Map<unknown, Set<number>>, value: unknown, id: number) {
  index.set(value, (index.get(value) ?? new Set<number>()).add(id))
}

/** The records of one kind, in the order in which they were added or last sorted. Records are never changed in place. */
export class Collection<T extends Document> {
  private rows = new Map<number, Saved<T>>()
  /** Numbers that rise in the order of the records. */
  private places = new Map<number, number>()
  /** By field and value, the ids of the records; a field has one from the first time that it is asked for. */
  private indexes = new Map<keyof T, Map<unknown, Set<number>>>()
  /** Another collection reads the same maps, so the next write needs its own. */
  private isShared = false
  private nextId = 1
  private nextPlace = 0

  constructor(private readonly write: Write) {}

  get size() {
    return this.rows.size
  }

  /** The highest number that was ever given. */
  get lastId() {
    return this.nextId - 1
  }

  all(): Saved<T>[] {
    return [...this.rows.values()]
  }

  find(id: unknown): Saved<T> | undefined {
    return this.rows.get(Number(id))
  }

  where(fields: Partial<T>): Saved<T>[] {
    const names = Object.keys(fields) as (keyof T)[]
    if (!names.length) return this.all()
    const sets = names.map((name) => this.index(name).get(fields[name]) ?? nothing)
    const fewest = sets.reduce((least, ids) => (ids.size < least.size ? ids : least))
    const found: number[] = []
    for (const id of fewest) if (sets.every((ids) => ids === fewest || ids.has(id))) found.push(id)
    if (found.length > 1) found.sort((one, other) => this.places.get(one)! - this.places.get(other)!)
    return found.map((id) => this.rows.get(id)!)
  }

  insert(row: New<T>): Saved<T> {
    const saved = { ...row, id: row.id ?? this.nextId } as T
    this.put(saved)
    return saved
  }

  /** Changes some fields of a record; undefined when there is no such record. */
  patch(id: unknown, fields: Partial<T>): Saved<T> | undefined {
    const row = this.find(id)
    if (!row) return undefined
    const saved = { ...row, ...fields, id: row.id }
    this.put(saved)
    return saved
  }

  /** Patches the record that the fields name by `id`, or adds a new one. */
  save(fields: New<T>): Saved<T> {
    return (fields.id !== undefined && this.patch(fields.id, fields as Partial<T>)) || this.insert(fields)
  }

  /** Patches the record that has the fields of `key`, or adds one. */
  upsert<K extends keyof T>(key: Pick<T, K>, fields: Omit<T, K | 'id'>): Saved<T> {
    return this.save({ ...key, ...fields, id: this.where(key as Partial<T>)[0]?.id } as unknown as New<T>)
  }

  remove(...ids: unknown[]) {
    for (const id of ids.map(Number)) {
      if (!this.rows.has(id)) continue
      this.restore(id, null)
      this.write(id, null)
    }
  }

  removeWhere(fields: Partial<T>) {
    for (const { id } of this.where(fields)) this.remove(id)
  }

  /** Puts the named records first, in this order. */
  sort(ids: unknown[]) {
    const moved = ids.map((id) => this.find(id)).filter((row) => row !== undefined)
    const rest = this.all().filter((row) => !moved.includes(row))
    this.remove(...this.rows.keys())
    for (const row of [...moved, ...rest]) this.put(row)
  }

  /** Takes a document back from the file, without writing it again. */
  restore(id: number, document: Document | null) {
    if (this.isShared) this.separate()
    const before = this.rows.get(id)
    const after = document as T | null
    for (const [name, index] of this.indexes) {
      if (before && after && before[name] === after[name]) continue
      if (before) index.get(before[name])?.delete(id)
      if (after) enter(index, after[name], id)
    }
    if (after) this.rows.set(id, after)
    else this.rows.delete(id)
    if (after && !before) this.places.set(id, this.nextPlace++)
    this.nextId = Math.max(this.nextId, id + 1)
  }

  /** Begins with the records of another collection; neither sees what the other writes later. */
  copyFrom(source: Collection<T>) {
    this.rows = source.rows
    this.places = source.places
    this.indexes = source.indexes
    this.nextId = source.nextId
    this.nextPlace = source.nextPlace
    this.isShared = source.isShared = true
  }

  private separate() {
    this.rows = new Map(this.rows)
    this.places = new Map(this.places)
    this.indexes = new Map()
    this.isShared = false
  }

  private index(name: keyof T) {
    let index = this.indexes.get(name)
    if (!index) {
      index = new Map()
      this.indexes.set(name, index)
      for (const row of this.rows.values()) enter(index, row[name], row.id)
    }
    return index
  }

  private put(row: Saved<T>) {
    this.restore(row.id, row)
    this.write(row.id, row)
  }
}

function freeze(value: unknown) {
  if (typeof value !== 'object' || !value || Object.isFrozen(value)) return
  for (const part of Object.values(Object.freeze(value))) freeze(part)
}

type Line = [collection: string, id: number, document: Document | null]

/** The stores by the function that functions read them with. */
const stores = new WeakMap<object, { writes: number }>()
/** How often anything was written to the records behind `collection`. */
export const writesBehind = (collection: object) => stores.get(collection)?.writes

/**
 * A small document store over the record types of `Kinds`. With a file, every write is appended to it as one line, so
 * the records survive a restart; without one they live in memory.
 */
export class DocumentStore<Kinds extends Record<keyof Kinds, Document>> {
  /** How often anything was written, to tell a change from a mere question. */
  writes = 0
  private collections = new Map<string, Collection<Document>>()
  private isWritingMany = false
  private heldLines?: string[]

  constructor(private readonly file?: string) {
    stores.set(this.collection, this)
    if (!file) return
    mkdirSync(dirname(file), { recursive: true })
    if (!existsSync(file)) return
    const lines = readFileSync(file, 'utf8').split('\n')
    for (const text of lines) this.replay(text)
    // rewriting takes longer than reading, but the next line may not follow the half of one
    const isWhole = lines.at(-1) === ''
    if (!isWhole || lines.length > 2 * this.size) this.compact(file)
  }

  collection = <K extends keyof Kinds & string>(name: K): Collection<Kinds[K]> => {
    let found = this.collections.get(name)
    if (!found) {
      found = new Collection((id, document) => this.append([name, id, document]))
      this.collections.set(name, found)
    }
    return found as unknown as Collection<Kinds[K]>
  }

  private get size() {
    return this.allCollections().reduce((sum, rows) => sum + rows.size, 0)
  }

  /** The records of every kind, for changes that concern whatever names something. */
  allCollections = () => [...this.collections.values()]

  /** Many writes that reach the file together, or not at all. */
  writeMany(writes: () => void) {
    const before = this.writes
    this.isWritingMany = true
    try {
      writes()
    } finally {
      this.isWritingMany = false
    }
    if (this.file && this.writes > before) this.compact(this.file)
  }

  /** What `work` writes before it first waits reaches the file in one piece: a process that is killed leaves no half of it. */
  writeTogether<Result>(work: () => Result): Result {
    if (!this.file || this.heldLines) return work()
    const lines: string[] = []
    this.heldLines = lines
    try {
      return work()
    } finally {
      this.heldLines = undefined
      if (lines.length) appendFileSync(this.file, lines.join(''))
    }
  }

  /** Makes a change in place throw, where it would show in every copy. */
  freeze() {
    for (const rows of this.collections.values()) freeze(rows.all())
  }

  /** A store that begins with these records: without a file at next to no cost. */
  copy(file?: string): DocumentStore<Kinds> {
    const copy = new DocumentStore<Kinds>(file)
    for (const [name, rows] of this.collections) {
      ;(copy.collection(name as keyof Kinds & string) as unknown as Collection<Document>).copyFrom(rows)
    }
    if (file) copy.compact(file)
    return copy
  }

  private replay(text: string) {
    if (!text) return
    try {
      const [name, id, document] = JSON.parse(text) as Line
      this.collection(name as keyof Kinds & string).restore(id, document)
    } catch {
      // the last line of a process that was ended while it wrote
    }
  }

  private append(line: Line) {
    this.writes++
    if (!this.file || this.isWritingMany) return
    const text = `${JSON.stringify(line)}\n`
    if (this.heldLines) this.heldLines.push(text)
    else appendFileSync(this.file, text)
  }

  /** Rewrites the file without what later lines replaced. */
  private compact(file: string) {
    this.heldLines?.splice(0)
    const lines = [...this.collections].flatMap(([name, rows]): Line[] => [
      ...rows.all().map((row): Line => [name, row.id, row]),
      // a number that was given stays given after its record has gone
      ...(rows.find(rows.lastId) || !rows.lastId ? [] : [[name, rows.lastId, null] satisfies Line]),
    ])
    writeFileSync(`${file}.new`, lines.map((line) => `${JSON.stringify(line)}\n`).join(''))
    renameSync(`${file}.new`, file)
  }
}
