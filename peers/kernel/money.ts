/** Records hold amounts in yuan; whatever adds or compares them does so in whole cents. */
export const cents = (amount: unknown) => Math.round(Number(`${Number(amount) || 0}e2`) || 0)
export const yuan = (amountInCents: number) => amountInCents / 100

export const sumOf = <T>(rows: readonly T[], part: (row: T) => number) => rows.reduce((sum, row) => sum + part(row), 0)

/** An amount as it was sent; undefined for a negative one, one with parts of a cent, and whatever is no number. */
export const amountOf = (sent: unknown) => (/^\d+(\.\d{1,2})?$/.test(String(sent)) ? Number(sent) : undefined)
