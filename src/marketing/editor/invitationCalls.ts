import { marketing } from '@/common/apis'
import { untoldIn, withoutUntold } from '@/core/blocks'
import { idFrom } from '@/core/helpers/numbers'
import { omit } from '@/core/helpers/omit'
import { gone, mapData, type CallResult } from '@/core/request'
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
}

/** Codes stay open where no service tells them: a save would settle what nobody has chosen. */
function untoldCodes(blank: ActivityForm, loaded: object) {
  const untold = Object.entries(untoldIn(omit(blank, 'activityType'), loaded))
  return Object.fromEntries(untold.filter(([, value]) => typeof value === 'number'))
}

/** The calls of the kinds in which customers earn goods by inviting friends. */
export const invitationCalls = <Form extends ActivityForm>({
  record,
  last,
  save,
  blank,
  colour,
  own = [],
}: Options<Form>) => ({
  blank,
  async read(id: string): Promise<CallResult<Form>> {
    const result = await marketing.get<Partial<Form> | null>(record + id)
    // a blank form in its place would be saved as another activity
    if (result.ok && !result.data) return gone
    return mapData(result, (data) => {
      const loaded = data as Partial<Form>
      return { ...withoutUntold(toForm(loaded, blank(), colour), untoldCodes(blank(), loaded)), id: idFrom(id) }
    })
  },
  /** A store's first activity of a kind begins blank. */
  begin: async (): Promise<CallResult<Form>> => {
    const result = await marketing.get<Partial<Form> | null>(last, undefined, { quiet: true })
    const found = result.ok ? (result.data as Partial<Form> | null) : null
    return { ok: true, msg: '', data: begunWith(found, blank(), colour, own) }
  },
  // the range that a stored record may bear once more isn't the one in the form
  send: (sent: object) =>
    marketing.post<{ id?: number } | null>(save, { ...sent, crateTime: undefined }, { quiet: true }),
})
