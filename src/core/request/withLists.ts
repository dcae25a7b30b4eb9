import { mapData, type CallResult } from './callApi'

/**
 * Services write an empty list as `null`. This makes lists of the named fields, at any depth of a reply:
 * `withLists(await callApi<Tree>(…), 'children')`. The list blocks do so for their rows by themselves.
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
    return data
  })
}
