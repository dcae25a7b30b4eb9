import { untoldIn, type Page, type PageRequest } from '@/core/blocks'
import type { CallResult } from '@/core/request'
import type { PackageBasics, PackageRow } from '../package'

export type PackagePage = Page<PackageRow>

/** Where an editor finds the packages to relate, and by which of their ids its service knows them. */
export interface PackageSource {
  id: 'id' | 'seryId'
  load: (page: PageRequest) => Promise<CallResult<PackagePage | undefined>>
  /** Nothing more can be ticked once there are enough; without it, too many are refused at the end. */
  isCapped?: boolean
}

/** Services tell the related packages by their ids, as rows, or both. */
export const relatedIds = (
  { seryRelationIds: ids, seryRelations: rows }: Pick<PackageBasics, 'seryRelationIds' | 'seryRelations'>,
  id: PackageSource['id'],
) => (rows.length < ids.length ? ids : rows.map((row) => row[id]))

/** What no service has told of a stored package. */
export const untoldOf = (blank: PackageBasics, stored: Partial<PackageBasics>) =>
  untoldIn(blank, { ...stored, seryRelationIds: stored.seryRelationIds ?? stored.seryRelations })
