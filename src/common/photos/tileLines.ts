import type { Photo } from './photo'

/** A line below a photo's name; what doesn't fit is cut. */
export interface TileLine {
  text: string
  tone?: 'product' | 'remark' | 'warning'
}

export const productLines = ({ productNames }: Photo): TileLine[] =>
  (productNames ?? []).map((text) => ({ text, tone: 'product' }))

export const remarkLines = (remark: string | null, label = ''): TileLine[] =>
  remark ? [{ text: label + remark, tone: 'remark' }] : []

export const folderLines = ({ shownFolder }: Photo): TileLine[] => (shownFolder ? [{ text: shownFolder }] : [])

export const usualLines = (photo: Photo) => [
  ...folderLines(photo),
  ...productLines(photo),
  ...remarkLines(photo.remark),
]

/** Names the products that some of these photos stand in, for whoever is about to delete them. */
export function productsText(photos: readonly Photo[]) {
  const placed = photos.filter(({ productNames }) => productNames?.length)
  const names = new Set(placed.flatMap(({ productNames }) => productNames!))
  return placed.length ? `其中${placed.length}个已选入产品：${[...names].join('、')}。` : ''
}
