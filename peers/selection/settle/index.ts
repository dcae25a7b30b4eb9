import { changePackageEndpoints } from './changePackage'
import { productEndpoints } from './products'
import { resultEndpoints } from './result'

export const settleEndpoints = [...resultEndpoints, ...productEndpoints, ...changePackageEndpoints]
