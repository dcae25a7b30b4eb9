import type { Area } from '../kernel/area'
import { caseLabels } from './case-labels'
import { schemes } from './schemes'
import { showcaseTree } from './tree'

/** What customers are shown at the counter and on the store's site. */
export const showcase: Area[] = [
  showcaseTree, //
  caseLabels,
  schemes,
]
