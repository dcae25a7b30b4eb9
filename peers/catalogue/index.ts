import type { Area } from '../common/area'
import { dictionaryEndpoints } from './dictionary'
import { factoryEndpoints } from './factories'
import { catalogueMenu } from './menu'
import { flatPackageEndpoints, packageEndpoints } from './packages/endpoints'
import { seedPackages } from './packages/seed'
import { productEndpoints } from './products'
import { seedCatalogue } from './seed'
import { serviceTypeEndpoints } from './service-types/endpoints'
import { seedServiceTypes } from './service-types/seed'
import { spotEndpoints } from './spots/endpoints'
import { seedSpots } from './spots/seed'

export const catalogue: Area = {
  name: 'catalogue',
  seeds: { products: seedCatalogue, spots: seedSpots, serviceTypes: seedServiceTypes, packages: seedPackages },
  menu: catalogueMenu,
  endpoints: {
    storeApi: serviceTypeEndpoints,
    erpApi: [...dictionaryEndpoints, ...productEndpoints, ...factoryEndpoints, ...spotEndpoints, ...packageEndpoints],
    openPlatform: flatPackageEndpoints,
  },
}
