import { isAlike } from '@/core/helpers/isAlike'

/**
 * A form as it goes back, without what the service has left out of the stored package: the form shows a blank value there,
 * which isn't what is stored, unless somebody has entered another one.
 */
export function withoutUntold<Form extends object>(form: Form, stored: object, blank: object) {
  const told: Record<string, unknown> = { ...stored }
  // rows tell of the related packages as well as their ids do
  told.seryRelationIds ??= told.seryRelations
  return Object.fromEntries(
    Object.entries(form).filter(([field, value]: [string, unknown]) => {
      const isTold = (told[field] ?? null) !== null
      return isTold || !(field in blank) || !isAlike(value, (blank as Record<string, unknown>)[field])
    }),
  ) as Form
}
