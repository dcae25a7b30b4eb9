/** The names by which the services know a region's three levels; "country" is the county. */
export interface ChosenRegion {
  province: string
  provinceName: string
  city: string
  cityName: string
  country: string
  countryName: string
}
