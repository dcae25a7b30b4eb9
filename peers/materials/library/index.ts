import type { Area } from '../../common/area'
import type { Page } from '../../common/page'
import { libraryPages } from '../pages'
import { materialEndpoints } from './endpoints'
import { reprintEndpoints } from './reprints'
import { seedMaterials } from './seed'

const library = (name: string, url: string): Page => ({ directory: '素材', name, url, roles: ['前台', '门市'] })

/** Articles, talk scripts and image-texts. */
export const materialLibrary: Area = {
  name: 'materialLibrary',
  seeds: { materials: seedMaterials },
  menu: [
    library('文章素材', libraryPages.articles),
    library('话术素材', libraryPages.talks),
    library('图文素材', libraryPages.imageTexts),
    // with its button, this is `auditFlag`
    { directory: '素材', name: '素材审核', key: '', roles: 'operator', buttons: { material_audit: '审核素材' } },
  ],
  endpoints: { openPlatform: materialEndpoints, articles: reprintEndpoints },
}
