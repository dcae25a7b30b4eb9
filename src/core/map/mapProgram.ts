import type { OutsideTools } from '../outside/runOutside'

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

/** Works the map service in its frame, and tells of every click. Can use nothing from outside itself. */
export function mapProgram({ loadScript, tell }: OutsideTools) {
  const frame = window as { AMap?: MapService; mapServiceReady?: () => void }
  const pointOf = (at: LngLat): Point => [at.getLng(), at.getLat()]
  let service: MapService
  let map: MapView
  let marker: Marker | undefined

  return {
    async open(loader: string, center: Point, zoom: number) {
      await new Promise<void>((resolve, reject) => {
        frame.mapServiceReady = resolve
        loadScript(`${loader}&callback=mapServiceReady`).catch(reject)
      })
      service = frame.AMap!
      const view = document.body.appendChild(document.createElement('div'))
      view.style.height = '100%'
      map = new service.Map(view, { center, zoom })
      map.on('click', ({ lnglat }) => tell(pointOf(lnglat)))
      return true
    },
    show: (point: Point, zoom: number) => void map.setZoomAndCenter(zoom, point),
    mark(position?: Point) {
      marker?.setMap(null)
      marker = position && new service.Marker({ map, position })
    },
    findPlaces: (text: string, city: string) =>
      new Promise<Place[]>((resolve, reject) => {
        new service.PlaceSearch({ city, citylimit: false }).search(text, (status, result) => {
          if (status === 'error') return reject(new Error('no answer'))
          const found = (status === 'complete' && result?.poiList?.pois) || []
          resolve(found.flatMap(({ name, location }) => (location ? { name, point: pointOf(location) } : [])))
        })
      }),
    addressAt: (point: Point) =>
      new Promise((resolve) => {
        new service.Geocoder({ radius: 1000, extensions: 'all' }).getAddress(point, (status, result) =>
          resolve(status === 'complete' && result?.info === 'OK' && result.regeocode?.formattedAddress),
        )
      }),
  }
}
