/** A record as it is now, whatever is typed into it later. Unlike `structuredClone`, it takes parts of other forms too. */
export function copyOf<Value>(value: Value): Value {
  if (Array.isArray(value)) return value.map(copyOf) as Value
  if (!value || Object.getPrototypeOf(value) !== Object.prototype) return value
  return Object.fromEntries(Object.entries(value).map(([field, inner]) => [field, copyOf(inner)])) as Value
}
