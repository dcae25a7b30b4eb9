import type { Area } from '../common/area'
import { contentCategories } from './categories'
import { customerApp } from './customer-app'
import { fileLibrary } from './files'
import { helpCentre } from './help-centre'
import { typedHelp } from './help-entries'
import { materialLabels } from './labels'
import { materialLibrary } from './library'
import { music } from './music'
import { posters } from './posters'
import { reading } from './reading'
import { materialRules } from './rules'
import { studioVideos } from './videos'

/** What staff read and pass on, and what customers find in their app. */
export const materials: Area[] = [
  materialLabels,
  materialLibrary,
  contentCategories, // posters and videos are filed under them
  posters,
  studioVideos,
  materialRules,
  fileLibrary,
  helpCentre,
  typedHelp,
  music,
  reading,
  customerApp,
]
