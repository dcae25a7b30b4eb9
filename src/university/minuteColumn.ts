import { formatDate, type DateValue } from '@/core/helpers/dates'

/** A moment, without its seconds. */
export const minuteColumn = {
  width: 150,
  formatter: ({ cellValue }: { cellValue: unknown }) => formatDate(cellValue as DateValue | null, 'YYYY-MM-DD HH:mm'),
}
