import { settings } from '../settings'

export type Point = [lng: number, lat: number]
export interface Place {
  name: string
  point: Point
}

interface LngLat {
  getLng(): number
  getLat(): number
}
type Status = 'complete' | 'no_data' | 'error'
interface MapView {
  on(event: 'click', handler: (event: { lnglat: LngLat }) => void): void
  setZoomAndCenter(zoom: number, centre: Point): void
  destroy(): void
}
interface Marker {
  setMap(map: MapView | null): void
}

interface PlacesFound {
  poiList?: { pois: { name: string; location?: LngLat }[] }
}
interface AddressFound {
  info?: string
  regeocode?: { formattedAddress: string }
}

/** What the client uses of the map service. */
interface MapService {
  Map: new (container: HTMLElement, options: { center: Point; zoom: number }) => MapView
  Marker: new (options: { map: MapView; position: Point }) => Marker
  PlaceSearch: new (options: { city: string; citylimit: boolean }) => {
    search(text: string, done: (status: Status, result?: PlacesFound) => void): void
  }
  Geocoder: new (options: { radius: number; extensions: 'all' }) => {
    getAddress(point: Point, done: (status: Status, result?: AddressFound) => void): void
  }
}

declare global {
  interface Window {
    AMap?: MapService
    mapServiceReady?: () => void
  }
}

const version = '1.4.4'
const plugins = [
  'Autocomplete',
  'PlaceSearch',
  'Scale',
  'OverView',
  'ToolBar',
  'MapType',
  'PolyEditor',
  'CircleEditor',
  'Geocoder',
  'Geolocation',
]

function loadScript() {
  const address = new URL(settings.amapLoader, location.href)
  address.search = String(
    new URLSearchParams({
      v: version,
      key: settings.amapKey,
      plugin: plugins.map((name) => `AMap.${name}`).join(),
      callback: 'mapServiceReady' satisfies keyof Window,
    }),
  )
  return new Promise<MapService>((resolve, reject) => {
    const script = Object.assign(document.createElement('script'), { src: address.href })
    window.mapServiceReady = () => (window.AMap ? resolve(window.AMap) : reject(new Error('no map service')))
    script.addEventListener('error', () => {
      script.remove()
      reject(new Error(`${address.origin} can't be reached`))
    })
    document.head.append(script)
  })
}

let loading: Promise<MapService> | undefined

/** Loads the service's script with the first map of a window; after a failure the next map tries again. */
export function loadMapService(): Promise<MapService> {
  if (window.AMap) return Promise.resolve(window.AMap)
  loading ??= loadScript().finally(() => (loading = undefined))
  return loading
}

/** A map in an element, with at most one marked point. */
export function openMap(service: MapService, container: HTMLElement, centre: Point, zoom: number) {
  const map = new service.Map(container, { center: centre, zoom })
  let marker: Marker | undefined
  return {
    onClick: (clicked: (point: Point) => void) =>
      map.on('click', ({ lnglat }) => clicked([lnglat.getLng(), lnglat.getLat()])),
    show: (point: Point, to: number) => map.setZoomAndCenter(to, point),
    mark(point?: Point) {
      marker?.setMap(null)
      marker = point && new service.Marker({ map, position: point })
    },
    close: () => map.destroy(),
  }
}

/** Places that a text may mean, the likeliest first; null when the service gave no answer. */
export const findPlaces = (service: MapService, text: string) =>
  new Promise<Place[] | null>((resolve) => {
    const search = new service.PlaceSearch({ city: settings.amapCity, citylimit: false })
    search.search(text, (status, result) => {
      if (status === 'error') return resolve(null)
      const found = (status === 'complete' && result?.poiList?.pois) || []
      resolve(
        found.flatMap(({ name, location: at }) => (at ? { name, point: [at.getLng(), at.getLat()] as Point } : [])),
      )
    })
  })

/** The address of a point; null where there is none. */
export const addressAt = (service: MapService, point: Point) =>
  new Promise<string | null>((resolve) => {
    const geocoder = new service.Geocoder({ radius: 1000, extensions: 'all' })
    geocoder.getAddress(point, (status, result) =>
      resolve((status === 'complete' && result?.info === 'OK' && result.regeocode?.formattedAddress) || null),
    )
  })
