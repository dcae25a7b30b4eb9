/** The names by which the services know a region's three levels; "country" is the county. */
export interface ChosenRegion {
  province: string
  provinceName: string
  city: string
  cityName: string
  country: string
  countryName: string
}

/** A province with its cities, a city with its counties, or a county. */
export type AreaNode = { value: string; label: string; children?: AreaNode[] }
