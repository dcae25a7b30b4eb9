import type { CustomColumn } from '../../src/core/keptLists'
import type { Endpoint } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import type { Store } from './organisation/records'
import type { Page } from './page'

export type Service =
  | 'storeApi'
  | 'erpApi'
  | 'crmApi'
  | 'groupOrderSystem'
  | 'openPlatform'
  /** Reads articles at other sites; it stands beside the open platform. */
  | 'articles'
  /** The open platform's paths below "renren-fast/", which answer 0 for success. */
  | 'marketing'
  | 'uploads'
  | 'marketingUploads'
  | 'imageServer'

/** The name of a column, or more. */
type FirstColumn = string | (Partial<CustomColumn> & Pick<CustomColumn, 'columnName'>)
/** The columns of a list by their code, in the order in which everybody first sees them. */
export type ColumnSet = Record<string, FirstColumn>
/** A list's columns, or what they are in the user's store. */
export type ListColumns = ColumnSet | ((store: Readonly<Store>) => ColumnSet)

declare module '../kernel/endpoint' {
  interface Services {
    /** The first columns of all lists, by service and `columnType`: "order-3". */
    columnSets: Record<string, ListColumns>
  }
}

/** All that a business area brings to the demo studio. */
export interface Area {
  name: string
  /** Each runs once in the life of a studio, in this order; one that is added later runs at the next start. */
  seeds?: Record<string, (studio: Studio) => void>
  /** The area's pages with their buttons, and who may use them. */
  menu?: Page[]
  /** By the service that keeps a list's columns, and the list's `columnType` ("" where it names none). */
  columns?: Partial<Record<'erpApi' | 'crmApi' | 'marketing', Record<string, ListColumns>>>
  endpoints?: Partial<Record<Service, Endpoint[]>>
}
