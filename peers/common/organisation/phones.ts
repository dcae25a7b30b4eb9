import type { Caller } from './access'

export const masked = (phone: unknown) => String(phone ?? '').replace(/.{1,4}(?=.{4}$)/, '****')

/** A customer's phone for a row. Staff who may not read it get it without its middle digits. */
export const phoneFor = ({ clerk }: Pick<Caller, 'clerk'>, phone: string) =>
  clerk.isRead === 0 ? masked(phone) : phone

/** Rows with the customers' phones in these fields, masked for staff who may not read them. */
export function maskPhones<Row extends object>(call: Caller, rows: readonly Row[], ...fields: (keyof Row)[]): Row[] {
  if (call.clerk.isRead !== 0) return [...rows]
  return rows.map((row) => ({ ...row, ...Object.fromEntries(fields.map((field) => [field, masked(row[field])])) }))
}
