/** Amounts and counts are numbers in replies and may be texts while they are typed. */
type Numeral = number | string | null

/** One spot of a shooting, in a package or in an order. */
export interface SpotRow {
  scenicId?: number | ''
  scenicName?: string
  /** Name of the spot's category. */
  scenicType?: string
  type?: string
  level?: string
  scenicPrice?: Numeral
  originalPhotoNum?: Numeral
  /** Photos for the customer to keep; -1 stands for all. */
  ruDi?: Numeral
  /** Photos in the album. */
  ruCe?: Numeral
  refinedNum?: Numeral
  pNumber?: Numeral
  styleGroups?: Numeral
  clothGroups?: Numeral
  clothNum?: Numeral
  clothRemark?: string
  studioId?: number | ''
  studioName?: string
  remark?: string
}

/** These belong to a shooting as a whole and stand in its first spot row. */
export const shootingCounts = ['originalPhotoNum', 'ruDi', 'ruCe', 'refinedNum', 'pNumber'] as const

const spotFields = ['scenicId', 'scenicName', 'scenicType', 'scenicTypeId', 'type', 'level', 'scenicPrice'] as const

const valuesOf = <Row>(row: Row, fields: readonly (keyof Row)[]) =>
  Object.fromEntries(fields.map((field) => [field, row[field]]))

/** Puts a spot into a blank row; a row that has one keeps it, and the spot gets a row of its own, made of `blank`. */
export function placeSpotRow<Row extends SpotRow>(rows: Row[], row: Row, spot: Partial<Row>, blank: Row) {
  if (row.scenicId) rows.push({ ...blank, ...valuesOf(rows[0]!, shootingCounts), ...spot })
  else Object.assign(row, spot)
}

/**
 * Takes a spot out. When it is the first, the next one moves up with what belongs to the whole shooting; without another
 * the row stays, and only its spot goes.
 */
export function removeSpotRow<Row extends SpotRow>(
  rows: Row[],
  row: Row,
  shootingFields: readonly (keyof Row)[] = shootingCounts,
) {
  const [first, next] = rows
  if (!next) return spotFields.forEach((field) => Reflect.deleteProperty(row, field))
  if (row === first) Object.assign(next, valuesOf(first, shootingFields))
  rows.splice(rows.indexOf(row), 1)
}
