import { isAlike } from '../helpers/isAlike'

/** What a form shows of a stored record though no service has told it: the values of a blank one. */
export const untoldIn = (blank: object, stored: object): Record<string, unknown> =>
  Object.fromEntries(
    Object.entries(blank).filter(([field]) => ((stored as Record<string, unknown>)[field] ?? null) === null),
  )

/** A form as it is sent: without what nobody has told, unless somebody has entered another value. */
export function withoutUntold<Form extends object>(form: Form, untold: Record<string, unknown>): Form {
  const isUntold = ([field, value]: [string, unknown]) => field in untold && isAlike(value, untold[field])
  const fields = Object.entries(form)
  return fields.some(isUntold) ? (Object.fromEntries(fields.filter((entry) => !isUntold(entry))) as Form) : form
}

/** What `filledForm` has filled in, by form. */
const filledIn = new WeakMap<object, Record<string, unknown>>()
export const filledInto = (form: object) => filledIn.get(form) ?? {}

/**
 * The form of a stored record: the fields of `blank`, as far as the service has told them. What it left out stands there
 * as in a blank form, and a `useFormDialog` sends it only once the user has changed it: nobody has chosen it.
 */
export function filledForm<Form extends object>(blank: Form, stored: object): Form {
  const untold = untoldIn(blank, stored)
  const fields = Object.keys(blank) as (keyof Form & string)[]
  const form = Object.fromEntries(
    fields.map((field) => [field, field in untold ? untold[field] : (stored as Form)[field]]),
  ) as Form
  // where nothing is stored yet, the record begins with all that the user sees
  if (fields.some((field) => !(field in untold))) filledIn.set(form, untold)
  return form
}
