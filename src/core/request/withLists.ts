import { mapData, type CallResult } from './callApi'

/**
 * Services write an empty list as `null`, or leave it out. This makes lists of the named fields: of those that are null at
 * any depth of a reply, and of those that the record itself lacks. `withLists(await callApi<Tree>(…), 'children')`. The list
 * blocks do so for their rows by themselves.
 */
export function withLists<T>(result: CallResult<T>, ...fields: string[]) {
  function fill(value: unknown) {
    if (!value || typeof value !== 'object') return
    for (const [field, inner] of Object.entries(value)) {
      if (inner === null && fields.includes(field)) Object.assign(value, { [field]: [] })
      else fill(inner)
    }
  }
  return mapData(result, (data) => {
    fill(data)
    if (data && typeof data === 'object' && !Array.isArray(data)) {
      const missing = fields.filter((field) => !(field in data))
      Object.assign(data, Object.fromEntries(missing.map((field) => [field, []])))
    }
    return data
  })
}
