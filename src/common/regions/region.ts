/** The names by which the services know a region's three levels; "country" is the county. */
export interface ChosenRegion {
  province: string
  provinceName: string
  city: string
  cityName: string
  country: string
  countryName: string
}

/** A region is changed as a whole. */
export const regionFields = ['province', 'provinceName', 'city', 'cityName', 'country', 'countryName'] as const
export const regionText = ({ provinceName, cityName, countryName }: Partial<ChosenRegion>) =>
  [provinceName, cityName, countryName].filter(Boolean).join('')

/** For a form that is saved whole, with the path of the codes as some keep it: `useFormDialog({ ...oneRegion(), … })`. */
export const oneRegion = (place = 'region') => ({
  labels: { [place]: '地区' },
  texts: { [place]: regionText },
  together: { [place]: ['ProvincesValue', 'provincesValue', ...regionFields] },
})

/** A province with its cities, a city with its counties, or a county. */
export type AreaNode = { value: string; label: string; children?: AreaNode[] }
