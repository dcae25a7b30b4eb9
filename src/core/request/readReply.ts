import type { ApiTraits, FieldForm } from './types'

const numeral = /^-?\d+(\.\d+)?$/

const readAs: Record<FieldForm, (value: unknown) => unknown> = {
  number: (value) => (typeof value === 'string' && numeral.test(value) ? Number(value) : value),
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
    if (values.content === null && 'totalElements' in values) values.content = []
  }
  readAll(reply)
}
