import type { ColumnKeeper } from '@/core/keptLists'
import { mapData } from '@/core/request'
import type { ColumnService } from '@facts/columns'
import { signedInUser } from '../session'

/**
 * Reads what a service keeps of a list's columns, in all forms in which they come: only a status of 0 hides one, and a
 * list that the service has no columns of begins with the usual ones.
 */
export const keptColumns =
  (service: ColumnService, load: ColumnKeeper['load']): ColumnKeeper['load'] =>
  async (columnType) => {
    const reply = await load(columnType)
    const { usualColumns } = reply.ok && !reply.data?.length ? await import('@facts/columns') : {}
    return mapData(
      reply,
      (columns) =>
        usualColumns?.(service, columnType, signedInUser()) ??
        (columns ?? []).map((column) => ({ ...column, columnStatus: column.columnStatus === 0 ? 0 : 1 })),
    )
  }
