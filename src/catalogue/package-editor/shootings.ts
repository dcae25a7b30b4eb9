import { numberShootings, type Shootings, type SpotLine } from '../package'
import { spotLine } from '../package-fields/lines'
import type { ListedSpot } from '../spots'

/** These belong to a shooting as a whole and stand in its first spot row. */
export const shootingCounts = ['originalPhotoNum', 'ruDi', 'ruCe', 'refinedNum', 'pNumber'] as const

const spotFields = ['scenicId', 'scenicName', 'scenicType', 'scenicTypeId', 'type', 'level', 'scenicPrice'] as const

export function addShooting({ seryGrowScenics, seryGrowProducts, seryGrowServiceProducts }: Shootings) {
  const growNum = seryGrowScenics.length + 1
  seryGrowScenics.push({ growNum, seryScenics: [{}] })
  seryGrowProducts.push({ growNum, seryProducts: [] })
  seryGrowServiceProducts.push({ growNum, seryServiceProducts: [] })
}

/** Takes a shooting out of all lists; the later ones move up. */
export function removeShooting(shootings: Shootings, place: number) {
  const { seryGrowScenics, seryGrowProducts, seryGrowServiceProducts } = shootings
  for (const list of [seryGrowScenics, seryGrowProducts, seryGrowServiceProducts]) list.splice(place, 1)
  Object.assign(shootings, numberShootings(shootings))
}

const countsOf = (rows: SpotLine[]) => Object.fromEntries(shootingCounts.map((count) => [count, rows[0]![count]]))

/** Puts a spot into a blank row; a row that has one keeps it, and the spot gets a row of its own. */
export function placeSpot(rows: SpotLine[], row: SpotLine, spot: ListedSpot) {
  const chosen = spotLine(spot)
  if (!row.scenicId) return void Object.assign(row, chosen)
  rows.push({ ...countsOf(rows), growNum: row.growNum, ...chosen })
}

/** Takes the first spot out. The next one moves up; without another the row stays. So do the shooting's counts. */
export function clearFirstSpot(rows: SpotLine[]) {
  const [first, next] = rows
  if (!next) return spotFields.forEach((field) => delete first![field])
  Object.assign(next, countsOf(rows))
  rows.shift()
}
