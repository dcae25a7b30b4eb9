import { isAlike } from '@/core/helpers/isAlike'

/**
 * A form as it goes back, without what the service has left out of the stored package: the form shows a blank value there,
 * which isn't what is stored, unless somebody has entered another one.
 */
export const withoutUntold = <Form extends object>(form: Form, stored: object, blank: object) =>
  Object.fromEntries(
    Object.entries(form).filter(([field, value]: [string, unknown]) => {
      const isTold = ((stored as Record<string, unknown>)[field] ?? null) !== null
      return isTold || !(field in blank) || !isAlike(value, (blank as Record<string, unknown>)[field])
    }),
  ) as Form
