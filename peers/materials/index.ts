import type { Area } from '../common/area'
import { customerApp } from './customer-app'
import { fileLibrary } from './files'
import { helpCentre } from './help-centre'
import { typedHelp } from './help-entries'
import { music } from './music'
import { studioVideos } from './videos'

/** What staff read and pass on, and what customers find in their app. */
export const materials: Area[] = [
  studioVideos,
  fileLibrary,
  helpCentre,
  typedHelp,
  music,
  customerApp, //
]
