/** Query pairs whose texts come from people: a name like "x&id=1" stays a name. */
export const encoded = (pairs: Record<string, string | number | undefined>) =>
  Object.fromEntries(
    Object.entries(pairs).map(([name, value]) => [name, value === undefined ? value : encodeURIComponent(value)]),
  )
