import { isEqual } from '../helpers/isEqual'

/** What forms hold that their records lack, by form. */
const assumed = new WeakMap<object, object>()

/**
 * The form of a stored record: the fields of `blank`, as far as the service has told them. What it left out stands there
 * as in a blank form, and a `useFormDialog` sends it only once the user has changed it: nobody has chosen it.
 */
export function filledForm<Form extends object>(blank: Form, stored: object): Form {
  const known = stored as Partial<Form>
  const fields = Object.entries(blank) as [keyof Form, unknown][]
  const form = Object.fromEntries(fields.map(([field, empty]) => [field, known[field] ?? empty])) as Form
  const isTold = ([field]: [keyof Form, unknown]) => (known[field] ?? undefined) !== undefined
  const missing = fields.filter((entry) => !isTold(entry) && entry[1] !== '')
  // where nothing is stored yet, the record begins with all that the user sees
  if (missing.length && fields.some(isTold)) assumed.set(form, Object.fromEntries(missing))
  return form
}

/** For a form that is made anew from a `filledForm`. */
export const assumedIn = (form: object) => assumed.get(form) ?? {}

/** A form as it is sent: without what was only assumed. */
export function withoutAssumed<Form extends object>(form: Form, assumptions: object): Form {
  const isAssumed = ([field, value]: [string, unknown]) =>
    field in assumptions && isEqual(value, assumptions[field as keyof typeof assumptions])
  const fields = Object.entries(form)
  return fields.some(isAssumed) ? (Object.fromEntries(fields.filter((entry) => !isAssumed(entry))) as Form) : form
}
