import { isExact } from '../helpers/numbers'
import type { ApiTraits, FieldForm } from './types'

const numeral = /^-?\d+(\.\d+)?$/
const longNumber = /[[:,]\s*-?\d{16}/
const textOrNumber = /"[^"\\]*(?:\\.[^"\\]*)*"|-?\d+(?:\.\d+)?(?:[Ee][+-]?\d+)?/g

/** The body of a reply, in which ids keep all their digits: those that no number can hold come as texts. */
export function parseBody(body: unknown): unknown {
  if (typeof body !== 'string') return body
  const json = longNumber.test(body) ? body.replace(textOrNumber, (part) => (isExact(part) ? part : `"${part}"`)) : body
  try {
    return JSON.parse(json)
  } catch {
    return body // the page of a gateway, say
  }
}

const readAs: Record<FieldForm, (value: unknown) => unknown> = {
  number: (value) => (typeof value === 'string' && numeral.test(value) && isExact(value) ? Number(value) : value),
  text: (value) => (typeof value === 'number' ? String(value) : value),
  list: (value) => value ?? [],
  asSent: (value) => value,
}

/** Brings a reply's fields into their form. The entries of a list are called as the list is. */
export function readReply(reply: object, fields: NonNullable<ApiTraits['fields']> = {}) {
  // Replies have tens of thousands of fields: a list of them all would be felt.
  function readAll(record: object, listName?: string) {
    const values = record as Record<string, unknown>
    for (const field in values) {
      const value = values[field]
      const name = listName ?? field
      if (value !== null && typeof value === 'object') readAll(value, Array.isArray(value) ? name : undefined)
      else if (Object.hasOwn(fields, name)) values[field] = readAs[fields[name]!](value)
    }
    // the rows of a page
    if ((values.content ?? null) === null && 'totalElements' in values) values.content = []
  }
  readAll(reply)
}
