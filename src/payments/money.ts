import Decimal from 'decimal.js'

/** Yuan or percent: a text as it was typed, or a number as the service sent it. */
export type Amount = string | number

// Decimals only: in floats 1.005 rounds to 1.00, and 0.1 + 0.2 is more than a debt of 0.3.

export const isNumeric = (amount: unknown) => /^-?\d+\.?\d*$/.test(String(amount))

/** An empty field counts as 0. */
export const decimal = (amount: Amount | null | undefined) => new Decimal(isNumeric(amount) ? amount! : 0)

/** Two decimals, half up. */
export const rounded = (amount: Amount) => decimal(amount).toFixed(2, Decimal.ROUND_HALF_UP)

export const sum = (...amounts: Amount[]) => Decimal.sum(0, ...amounts.map(decimal)).toFixed()

export const less = (amount: Amount, ...parts: Amount[]) =>
  decimal(amount)
    .minus(sum(...parts))
    .toFixed()

export const isAbove = (amount: Amount, limit: Amount) => decimal(amount).gt(decimal(limit))

/** It can be paid of what is owed. */
export const isPartOf = (amount: Amount, owed: Amount) => isAbove(amount, 0) && !isAbove(amount, owed)

/** What a form puts into an amount is a number, and what somebody types a text: no proposal replaces that. */
export const proposal = (amount: unknown) => (isNumeric(amount) ? Number(amount) : '')
export const isTyped = (amount: Amount) => typeof amount === 'string' && amount !== ''

/** Nothing is left to pay. What nobody has told may well be owed. */
export const isPaidUp = (arrears: unknown) => isNumeric(arrears) && !isAbove(arrears as Amount, 0)

/** So many percent of an amount, not rounded. */
export const shareOf = (amount: Amount, ratio: Amount) => decimal(amount).times(decimal(ratio)).div(100).toFixed()

/** How many percent of the whole a part is, not rounded; 0 of nothing. */
export const ratioOf = (part: Amount, whole: Amount) =>
  decimal(whole).isZero() ? '0' : decimal(part).times(100).div(decimal(whole)).toFixed()
