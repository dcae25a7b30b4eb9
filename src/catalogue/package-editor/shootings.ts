import { numberShootings, type Shootings, type SpotLine } from '../package'
import { spotLine } from '../package-fields/lines'
import type { ListedSpot } from '../spots'

/** These belong to a shooting as a whole and stand in its first spot row. */
export const shootingCounts = ['originalPhotoNum', 'ruDi', 'ruCe', 'refinedNum', 'pNumber'] as const

export function addShooting({ seryGrowScenics, seryGrowProducts, seryGrowServiceProducts }: Shootings) {
  const growNum = seryGrowScenics.length + 1
  seryGrowScenics.push({ growNum, seryScenics: [{}] })
  seryGrowProducts.push({ growNum, seryProducts: [] })
  seryGrowServiceProducts.push({ growNum, seryServiceProducts: [] })
}

/** Takes a shooting out of all lists; the later ones move up. */
export function delPhotoTime(shootings: Shootings, photoTime: number) {
  const { seryGrowScenics, seryGrowProducts, seryGrowServiceProducts } = shootings
  for (const list of [seryGrowScenics, seryGrowProducts, seryGrowServiceProducts]) list.splice(photoTime, 1)
  Object.assign(shootings, numberShootings(shootings))
}

/** Puts a spot into a blank row; a row that has one keeps it, and the spot gets a row of its own. */
export function addAttract(rows: SpotLine[], row: SpotLine, spot: ListedSpot) {
  const chosen = spotLine(spot)
  if (!row.scenicId) return void Object.assign(row, chosen)
  const counts = Object.fromEntries(shootingCounts.map((count) => [count, rows[0]![count]]))
  rows.push({ ...counts, growNum: row.growNum, ...chosen })
}
