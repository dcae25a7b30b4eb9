import type { Caller } from './access'

export const masked = (phone: unknown) => String(phone ?? '').replace(/.{1,4}(?=.{4}$)/, '****')

/** Rows for a list: staff who may not read customers' phones get these fields without their middle digits. */
export function maskPhones<Row extends object>(call: Caller, rows: readonly Row[], ...fields: (keyof Row)[]): Row[] {
  if (call.clerk.isRead !== 0) return [...rows]
  return rows.map((row) => ({ ...row, ...Object.fromEntries(fields.map((field) => [field, masked(row[field])])) }))
}
