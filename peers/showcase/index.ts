import type { Area } from '../kernel/area'
import { showcaseTree } from './tree'

/** What customers are shown at the counter and on the store's site. */
export const showcase: Area[] = [
  showcaseTree, //
]
