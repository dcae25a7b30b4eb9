import type { Fields } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'

/** A form that is saved whole; its numbers may come as they were typed. */
export function readForm<Form extends object>(body: Fields, blank: Form): Form {
  const fields = Object.entries(saveForm(body, blank)).map(([name, value]) => [
    name,
    typeof blank[name as keyof Form] === 'number' ? Number(value) || 0 : value,
  ])
  return Object.fromEntries(fields) as Form
}
