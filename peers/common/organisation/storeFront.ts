import type { Store } from './records'

/** How a store presents itself to customers. */
export const storeFrontOf = ({
  name: storeName,
  provinceName,
  cityName,
  countryName,
  address,
  phone: customerServerMobile,
}: Readonly<Store>) => ({
  storeName,
  fullAddress: provinceName + cityName + countryName + address,
  customerServerMobile,
})
