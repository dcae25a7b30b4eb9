/** A copy without some fields: the requests of one list often share its query but for a few. */
export function omit<T extends object, Field extends keyof T>(record: T, ...fields: Field[]): Omit<T, Field> {
  const rest = { ...record }
  for (const field of fields) delete rest[field]
  return rest
}

/** A copy with these fields alone. */
export const pick = <T extends object, Field extends keyof T>(record: T, fields: readonly Field[]) =>
  Object.fromEntries(fields.map((field) => [field, record[field]])) as Pick<T, Field>
