/** The names by which the services know a region's three levels; "country" is the county. */
export interface ChosenRegion {
  province: string
  provinceName: string
  city: string
  cityName: string
  country: string
  countryName: string
}

export const regionFields = ['province', 'provinceName', 'city', 'cityName', 'country', 'countryName'] as const

/** A street means something only in its town. Some keep the path of the codes, too, and the street under a name of its own. */
export const homeFields = [...regionFields, 'ProvincesValue', 'provincesValue', 'address', 'storeAddress'] as const
export const homeText = (home: Partial<ChosenRegion & Record<'address' | 'storeAddress', string>>) =>
  [home.provinceName, home.cityName, home.countryName, home.storeAddress ?? home.address].filter(Boolean).join('')

/** For a form that is saved whole: `useFormDialog({ ...oneHome(), … })`. */
export const oneHome = (place = 'home') => ({
  labels: { [place]: '地址' },
  texts: { [place]: homeText },
  together: { [place]: homeFields },
})

/** A province with its cities, a city with its counties, or a county. */
export type AreaNode = { value: string; label: string; children?: AreaNode[] }
