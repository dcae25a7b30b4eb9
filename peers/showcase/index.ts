import type { Area } from '../common/area'
import { banners } from './banners'
import { caseLabels } from './case-labels'
import { caseLibraryScreen } from './case-library'
import { customerPhotos } from './customer-photos'
import { knowledgeBase } from './knowledge-base'
import { manual } from './manual'
import { contentMenu } from './menu'
import { samples } from './samples'
import { schemes } from './schemes'
import { showcaseTree } from './tree'

/** What customers are shown at the counter and on the store's site. */
export const showcase: Area[] = [
  showcaseTree,
  caseLabels,
  caseLibraryScreen,
  schemes,
  { name: 'showcaseContent', menu: contentMenu },
  samples,
  customerPhotos,
  banners,
  manual,
  knowledgeBase,
]
