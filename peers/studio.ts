import { existsSync, renameSync } from 'node:fs'
import { areas } from './areas'
import { DocumentStore } from './kernel/documents'
import { momentText } from './kernel/moments'
import type { Records } from './kernel/records'
import { addDeclaredEntries } from './organisation/menu-entries/addDeclared'

/** Adds some demo records, once in the life of a studio. */
export function addOnce(records: Records, name: string, addRecords: (studio: Records) => void) {
  const done = records.collection('seeds')
  if (done.where({ name }).length) return
  addRecords(records)
  done.insert({ name })
}

/** Adds the demo studio's records where they are missing. */
function seed(records: Records) {
  records.writeMany(() => {
    addDeclaredEntries(
      records,
      areas.flatMap(({ menu = [] }) => menu),
    )
    for (const area of areas) {
      for (const [topic, addRecords] of Object.entries(area.seeds ?? {})) {
        addOnce(records, `${area.name}/${topic}`, addRecords)
      }
    }
  })
  return records
}

/** A studio from before the areas had seeds of their own doesn't fit today's records: it is put aside. */
function openKept(file: string): Records {
  const kept: Records = new DocumentStore(file)
  if (
    kept
      .collection('seeds')
      .all()
      .every(({ name }) => name)
  )
    return kept
  renameSync(file, `${file}.old`)
  return new DocumentStore(file)
}

/** By day, because the demo's dates lie around today and tests set the clock. */
const freshStudios = new Map<string, { records: Records; since: number }>()
/** What the demo studio has planned for the next minutes is still to come in a fresh one. */
const freshFor = 300_000

/** Opens the records that are kept in `file`, at first a fresh demo studio; without a file it lives in memory. */
export function openRecords(file?: string): Records {
  if (file && existsSync(file)) return seed(openKept(file))
  const today = momentText().slice(0, 10)
  let fresh = freshStudios.get(today)
  if (!fresh || Math.abs(Date.now() - fresh.since) > freshFor) {
    fresh = { records: seed(new DocumentStore()), since: Date.now() }
    freshStudios.set(today, fresh)
    fresh.records.freeze()
  }
  return fresh.records.copy(file)
}
