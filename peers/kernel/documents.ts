import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'

export interface Document {
  id: number
}
type Saved<T> = Readonly<T>
type New<T> = Omit<T, 'id'> & { id?: number }
type Write = (id: number, document: Document | null) => void

/** The records of one kind, in the order in which they were added or last sorted. Records are never changed in place. */
export class Collection<T extends Document> {
  private rows = new Map<number, Saved<T>>()
  private nextId = 1

  constructor(private readonly write: Write) {}

  all(): Saved<T>[] {
    return [...this.rows.values()]
  }

  find(id: unknown): Saved<T> | undefined {
    return this.rows.get(Number(id))
  }

  where(fields: Partial<T>): Saved<T>[] {
    const conditions = Object.entries(fields)
    return this.all().filter((row) => conditions.every(([name, value]) => row[name as keyof T] === value))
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
    for (const id of ids.map(Number)) if (this.rows.delete(id)) this.write(id, null)
  }

  removeWhere(fields: Partial<T>) {
    this.remove(...this.where(fields).map(({ id }) => id))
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
    if (document) this.rows.set(id, document as T)
    else this.rows.delete(id)
    this.nextId = Math.max(this.nextId, id + 1)
  }

  private put(row: Saved<T>) {
    this.restore(row.id, row)
    this.write(row.id, row)
  }
}

type Line = [collection: string, id: number, document: Document | null]

/**
 * A small document store over the record types of `Kinds`. With a file, every write is appended to it as one line, so
 * the records survive a restart; without one they live in memory.
 */
export class DocumentStore<Kinds extends Record<keyof Kinds, Document>> {
  private collections = new Map<string, Collection<Document>>()

  constructor(private readonly file?: string) {
    if (!file) return
    mkdirSync(dirname(file), { recursive: true })
    if (!existsSync(file)) return
    for (const text of readFileSync(file, 'utf8').split('\n')) this.replay(text)
    this.compact(file)
  }

  collection = <K extends keyof Kinds & string>(name: K): Collection<Kinds[K]> => {
    let found = this.collections.get(name)
    if (!found) {
      found = new Collection((id, document) => this.append([name, id, document]))
      this.collections.set(name, found)
    }
    return found as unknown as Collection<Kinds[K]>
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
    if (this.file) appendFileSync(this.file, `${JSON.stringify(line)}\n`)
  }

  /** Rewrites the file without what later lines replaced. */
  private compact(file: string) {
    const lines = [...this.collections].flatMap(([name, rows]) =>
      rows.all().map((row) => `${JSON.stringify([name, row.id, row] satisfies Line)}\n`),
    )
    writeFileSync(`${file}.new`, lines.join(''))
    renameSync(`${file}.new`, file)
  }
}
