import { takeInChanges } from '@/core/blocks'
import type { SharedRecord } from '@/core/blocks/takeInChanges'
import { copyOf } from '@/core/helpers/copyOf'
import type { CallResult } from '@/core/request'

interface Options<Form> extends Omit<SharedRecord<Form>, 'was' | 'mine'> {
  save: (form: Form) => Promise<CallResult<unknown>>
}

/**
 * How the `useFormDialog` of one record loads and saves it whole, so that what colleagues have changed meanwhile stays:
 * `useFormDialog({ blank, ...sharedRecord({ read, labels, save }) })`.
 */
export function sharedRecord<Form extends object>({ read, save, ...options }: Options<Form>) {
  let was: Form
  return {
    async load() {
      const result = await read()
      if (result.ok) was = copyOf(result.data)
      return result
    },
    async save(form: Form): Promise<CallResult<unknown>> {
      const taken = await takeInChanges({ ...options, was, mine: copyOf(form), read })
      return taken ? save(Object.assign(form, taken.mine)) : { ok: false, why: 'declined', msg: '' }
    },
  }
}
