import { catalogue } from './catalogue'
import type { Area } from './common/area'
import { customers } from './customers'
import { blacklist } from './customers/blacklist'
import { customerSettings } from './customers/settings'
import { delivery } from './delivery'
import { files } from './files'
import { finance } from './finance'
import { imageServer } from './image-server'
import { lists } from './lists'
import { marketing } from './marketing'
import { materials } from './materials'
import { messaging } from './messaging'
import { operator } from './operator'
import { orders } from './orders'
import { organisation } from './organisation'
import { payments } from './payments'
import { printService } from './print-service'
import { printing } from './printing'
import { reports } from './reports'
import { salary } from './salary'
import { schedule } from './schedule'
import { scheduleBoards } from './schedule/boards'
import { selection } from './selection'
import { shell } from './shell'
import { showcase } from './showcase'
import { stages } from './stages'
import { courses } from './university/courses'
import { exams } from './university/exams'
import { learning } from './university/learning'
import { memberships } from './university/memberships'
import { offlineCourses } from './university/offline'
import { questionBanks } from './university/questions'
import { studyStatistics } from './university/statistics'
import { studyPlans } from './university/study-plans'

/** The areas of the demo studio in the order of their seeds: later ones may build on earlier ones. */
export const areas: Area[] = [
  // what everything rests on
  organisation,
  files,
  lists,
  printService,
  catalogue,

  // a customer's way through the studio
  customers,
  customerSettings,
  blacklist,
  schedule,
  orders,
  payments,
  finance,
  scheduleBoards,
  printing,
  imageServer,
  stages,
  selection,
  delivery,

  // what brings customers in, and tells them how their photos come on
  messaging,
  ...marketing,

  // what customers are shown, and what staff read
  ...showcase,
  ...materials,

  // what staff learn
  offlineCourses,
  courses,
  questionBanks,
  exams,
  studyPlans,
  learning,
  studyStatistics,
  memberships,

  // what staff earn, and how the studio is doing
  ...salary,
  ...reports,

  // what the operator does for all stores
  ...operator,

  // what tells of all the others
  shell,
]
