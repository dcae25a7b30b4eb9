import { writesBehind } from './documents'
import { momentText } from './moments'
import type { Studio } from './records'

interface Memory {
  /** What it was made of: the number of writes so far, and the day. */
  state: string
  values: Map<string, unknown>
}

const memories = new WeakMap<Studio['collection'], Memory>()

/**
 * What follows from the records alone: made once, and anew when any record has been written since. Lists, their counts
 * and their to-dos are asked for together.
 */
export function remember<T>(studio: Studio, name: string, make: () => T): T {
  const { collection } = studio
  const state = `${writesBehind(collection)} ${momentText().slice(0, 10)}`
  let memory = memories.get(collection)
  if (memory?.state !== state) {
    memory = { state, values: new Map() }
    memories.set(collection, memory)
  }
  if (!memory.values.has(name)) memory.values.set(name, make())
  return memory.values.get(name) as T
}
