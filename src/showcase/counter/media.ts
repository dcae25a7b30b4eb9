import { mediaOrders } from '../codes'
import type { ShowcaseCase } from '../showcase.api'

interface Medium {
  url: string
  isFilm: boolean
}

/** A case's pictures and films in the order in which customers see them. */
export function mediaOf({ pictureUrls, videoUrls, sortType }: ShowcaseCase): Medium[] {
  const pictures = pictureUrls.map((url) => ({ url, isFilm: false }))
  const films = videoUrls.map((url) => ({ url, isFilm: true }))
  return mediaOrders.is(sortType, 'filmsFirst') ? [...films, ...pictures] : [...pictures, ...films]
}
