import { DocumentStore } from '../kernel/documents'
import { seedCatalogue, type DictEntry, type Factory, type Product, type ProductCategory } from './catalogue'
import type { ColumnChoice, ColumnSettings, PageSize } from './columns'
import {
  seedContent,
  type BestCase,
  type HelpEntry,
  type LibraryCase,
  type ScheduleLabel,
  type VersionNote,
} from './content'
import { seedPackages } from './demoPackages'
import type { CloudObject, Media, MediaUpload } from './files'
import { seedHome, type OftenFunction, type QuickMenuRecord, type ReadNews, type Workload } from './home'
import { seedOperationLog, type OperationEntry } from './operationLog'
import {
  seedOrganisation,
  type Clerk,
  type Department,
  type Role,
  type Session,
  type Store,
  type StoreGroup,
} from './organisation'
import type { Package, PackageDraft } from './packages'
import { seedReminders, type Reminder } from './reminders'
import { seedServiceTypes, type ServiceTypeRecord } from './serviceTypes'
import { seedIdentities, type Identity, type TextCode } from './signIn'
import { seedSpots, type Spot, type SpotCategory } from './spots'
import { seedStoreSettings, type StoreSetting } from './storeSettings'

/** Every kind of record that the services share. */
export interface RecordKinds {
  storeGroups: StoreGroup
  stores: Store
  departments: Department
  roles: Role
  clerks: Clerk
  sessions: Session
  identities: Identity
  textCodes: TextCode
  storeSettings: StoreSetting
  dictEntries: DictEntry
  productCategories: ProductCategory
  products: Product
  factories: Factory
  spotCategories: SpotCategory
  spots: Spot
  serviceTypes: ServiceTypeRecord
  packages: Package
  packageDrafts: PackageDraft
  reminders: Reminder
  operationLog: OperationEntry
  workloads: Workload
  quickMenu: QuickMenuRecord
  oftenFunctions: OftenFunction
  readNews: ReadNews
  scheduleLabels: ScheduleLabel
  bestCases: BestCase
  caseLibrary: LibraryCase
  helpEntries: HelpEntry
  versionNotes: VersionNote
  pageSizes: PageSize
  columnSettings: ColumnSettings
  columnChoices: ColumnChoice
  cloudObjects: CloudObject
  media: Media
  mediaUploads: MediaUpload
  /** Which areas' demo records are in place already. */
  seeds: { id: number; area: string }
}

export type Records = DocumentStore<RecordKinds>
/** Where functions read and write records: the store itself or the call that is being answered. */
export type Studio = Pick<Records, 'collection'>

/** The demo studio, area by area; later ones may build on earlier ones. */
const seeds: Record<string, (studio: Studio) => void> = {
  organisation: seedOrganisation,
  identities: seedIdentities,
  storeSettings: seedStoreSettings,
  catalogue: seedCatalogue,
  spots: seedSpots,
  serviceTypes: seedServiceTypes,
  packages: seedPackages,
  reminders: seedReminders,
  operationLog: seedOperationLog,
  content: seedContent,
  home: seedHome,
}

/** Opens the records, kept in `file` or in memory, and adds the demo studio's where they are missing. */
export function openRecords(file?: string): Records {
  const records: Records = new DocumentStore(file)
  const done = records.collection('seeds')
  for (const [area, seed] of Object.entries(seeds)) {
    if (done.where({ area }).length) continue
    seed(records)
    done.insert({ area })
  }
  return records
}
