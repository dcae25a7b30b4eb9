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

export const usualLines = (photo: Photo) => [...productLines(photo), ...remarkLines(photo.remark)]
