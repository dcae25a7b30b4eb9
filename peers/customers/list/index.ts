import { changeEndpoints } from './changes'
import { handOverEndpoints } from './handOver'
import { highSeasEndpoints } from './highSeas'
import { importEndpoint, templateEndpoint } from './importCustomers'
import { exportEndpoint, listEndpoints } from './listEndpoints'
import { mergeEndpoint } from './merge'

export const customerListEndpoints = [
  ...listEndpoints,
  ...handOverEndpoints,
  ...highSeasEndpoints,
  ...changeEndpoints,
  mergeEndpoint,
  importEndpoint,
]
export const customerFileEndpoints = [exportEndpoint, templateEndpoint]
