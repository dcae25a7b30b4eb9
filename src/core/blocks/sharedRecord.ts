import { copyOf } from '../helpers/copyOf'
import { notSent, type CallResult } from '../request'
import { takeInChanges, type SharedRecord } from './takeInChanges'

interface Options<Form, Saved> extends Omit<SharedRecord<Form>, 'was' | 'mine'> {
  save: (form: Form) => Promise<CallResult<Saved>>
}

/**
 * How the `useFormDialog` of one record loads and saves it whole, so that what colleagues have changed meanwhile stays:
 * `useFormDialog({ blank, ...sharedRecord({ read, labels, save }) })`. One that wasn't loaded is new, and just saved.
 */
export function sharedRecord<Form extends object, Saved = unknown>({ read, save, ...options }: Options<Form, Saved>) {
  let was: Form | undefined
  return {
    async load() {
      const result = await read()
      if (result.ok) was = copyOf(result.data)
      return result
    },
    async save(form: Form): Promise<CallResult<Saved>> {
      if (!was) return save(form)
      const taken = await takeInChanges({ ...options, was, mine: copyOf(form), read })
      if (!taken) return notSent
      was = taken.was
      return save(Object.assign(form, taken.mine))
    },
  }
}
