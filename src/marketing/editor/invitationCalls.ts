import { mapData, openPlatform, type CallResult } from '@/core/request'
import { eitherCode } from '../replies'
import { begunWith, toForm, type ActivityForm } from './activityForm'

interface Options<Form> {
  /** Where an activity is read, by its id; where the last one of the kind is; where it is saved. */
  record: string
  last: string
  save: string
  blank: () => Form
  /** Of an activity without one. */
  colour: string
  /** What a new activity doesn't take over from the last one. */
  own?: (keyof Form)[]
  /** The reply codes that mean success. */
  okCode?: number | number[]
}

/** The calls of the kinds in which customers earn goods by inviting friends. */
export const invitationCalls = <Form extends ActivityForm>({
  record,
  last,
  save,
  blank,
  colour,
  own = [],
  okCode = 0,
}: Options<Form>) => ({
  blank,
  async read(id: string): Promise<CallResult<Form>> {
    const result = await openPlatform.get<Partial<Form> | null>(record + id, undefined, { okCode: eitherCode })
    // a blank form in its place would be saved as another activity
    if (result.ok && !result.data) return { ok: false, why: 'failed', msg: '' }
    return mapData(result, (loaded) => ({ ...toForm(loaded as Partial<Form>, blank(), colour), id: Number(id) }))
  },
  /** A store's first activity of a kind begins blank. */
  begin: async (): Promise<CallResult<Form>> => {
    const options = { okCode: eitherCode, quiet: true }
    const result = await openPlatform.get<Partial<Form> | null>(last, undefined, options)
    const found = result.ok ? (result.data as Partial<Form> | null) : null
    return { ok: true, msg: '', data: begunWith(found, blank(), colour, own) }
  },
  send: (sent: object) => openPlatform.post<{ id?: number } | null>(save, sent, { okCode, quiet: true }),
})
