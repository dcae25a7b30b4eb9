import { runOutside } from '../outside/runOutside'
import { settings } from '../settings'
import { mapProgram, type Place, type Point } from './mapProgram'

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

function loaderAddress() {
  const address = new URL(settings.amapLoader, location.href)
  const plugin = plugins.map((name) => `AMap.${name}`).join()
  address.search = String(new URLSearchParams({ v: version, key: settings.amapKey, plugin }))
  return address.href
}

const isPoint = (value: unknown): value is Point =>
  Array.isArray(value) && value.length === 2 && value.every(Number.isFinite)
const isPlace = (value?: Partial<Place> | null): value is Place =>
  typeof value?.name === 'string' && isPoint(value.point)

/** A map in an element, with at most one marked point. */
export function openMap(container: HTMLElement, centre: Point, zoom: number, clicked: (point: Point) => void) {
  const { ask, close } = runOutside(mapProgram, {
    shownIn: container,
    title: '地图',
    patience: 20_000,
    hear: (point) => isPoint(point) && clicked(point),
  })
  return {
    /** False when the service can't be reached. */
    isShown: ask('open', loaderAddress(), [...centre], zoom).then((answer) => answer === true),
    show: (point: Point, to: number) => void ask('show', point, to),
    mark: (point?: Point) => void ask('mark', point),
    /** Places that a text may mean, the likeliest first; null when the service gave no answer. */
    async findPlaces(text: string) {
      const places = await ask('findPlaces', text, settings.amapCity)
      return Array.isArray(places) ? places.filter(isPlace) : null
    },
    /** Null where there is none. */
    async addressAt(point: Point) {
      const address = await ask('addressAt', point)
      return typeof address === 'string' ? address : null
    },
    close,
  }
}
