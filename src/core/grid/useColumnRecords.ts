import { useEventListener } from '@vueuse/core'
import { toValue, watch, type MaybeRefOrGetter } from 'vue'
import { useList } from '../blocks'
import { inTurn } from '../helpers/turns'
import type { ColumnKeeper, ColumnType, CustomColumn } from '../keptLists'
import { mapData } from '../request'

/** How long after the last drag the widths are saved. */
const widthDelay = 500

const withoutRepeats = (records: CustomColumn[] | null) =>
  records?.filter(({ columnCode }, place) => records.findIndex((other) => other.columnCode === columnCode) === place)

/** What the server keeps of a user's columns in a list. */
export function useColumnRecords(service: ColumnKeeper, columnType: MaybeRefOrGetter<ColumnType>) {
  /** Saves go one after the other, and a load waits for them: none may bring back what was before. */
  const afterSaves = inTurn()
  const send = (type: ColumnType, changed: CustomColumn[]) => afterSaves(() => service.save(type, changed))

  const records = useList(
    async () => {
      await afterSaves(async () => {})
      return mapData(await service.load(toValue(columnType)), withoutRepeats)
    },
    { about: () => toValue(columnType), staysWhile: () => true }, // they are the user's own
  )

  let waiting: { timer: number; type: ColumnType; changed: CustomColumn[] } | undefined
  function sendWidths() {
    if (!waiting) return
    clearTimeout(waiting.timer)
    void send(waiting.type, waiting.changed)
    waiting = undefined
  }
  watch(() => toValue(columnType), sendWidths, { flush: 'sync' })
  useEventListener('pagehide', sendWidths)

  function resize(code: string, width: number) {
    if (!records.rows.some(({ columnCode }) => columnCode === code)) return
    records.rows = records.rows.map((record) => (record.columnCode === code ? { ...record, width } : record))
    clearTimeout(waiting?.timer)
    waiting = { timer: window.setTimeout(sendWidths, widthDelay), type: toValue(columnType), changed: records.rows }
  }

  /** Gives the function that saves records as this list's, whatever is shown by then; true when they were taken. */
  function saver() {
    const type = toValue(columnType)
    return async (changed: CustomColumn[]) => {
      sendWidths()
      const { ok } = await send(type, changed)
      if (ok && type === toValue(columnType)) records.rows = changed
      return ok
    }
  }

  return { records, resize, saver }
}
