import type { Endpoint } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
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

/** All that a business area brings to the demo studio. */
export interface Area {
  name: string
  /** Each runs once in the life of a studio, in this order; one that is added later runs at the next start. */
  seeds?: Record<string, (studio: Studio) => void>
  /** The area's pages with their buttons, and who may use them. */
  menu?: Page[]
  endpoints?: Partial<Record<Service, Endpoint[]>>
}
