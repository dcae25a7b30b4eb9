import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'
import { useLatest } from '../blocks'
import { toast } from '../feedback'
import { settings } from '../settings'
import type { Place, Point } from './mapProgram'
import { openMap } from './openMap'

/** Where a store's form begins: its address and position, if it has them. */
export interface MapStart {
  site?: string | null
  lng?: number | string | null
  lat?: number | string | null
}

const startZoom = 12
const foundZoom = 16

function pointOf({ lng, lat }: MapStart): Point | undefined {
  const point: Point = [Number.parseFloat(String(lng)), Number.parseFloat(String(lat))]
  return point.every(Number.isFinite) ? point : undefined
}

const average = (numbers: number[]) => numbers.reduce((sum, number) => sum + number, 0) / numbers.length

/** A map on which one point is chosen, by a click or by a search; `choose` gets it with its name. */
export function useMapPoint(container: Ref<HTMLElement | null>, start: MapStart, choose: (place: Place) => void) {
  const text = ref(start.site ?? '')
  const state = ref<'loading' | 'shown' | 'failed'>('loading')
  let map: ReturnType<typeof openMap> | undefined
  let left = false
  /** A click and a search replace each other. */
  const latest = useLatest()

  async function open() {
    state.value = 'loading'
    const point = pointOf(start)
    map = openMap(container.value!, point ?? settings.amapCentre, startZoom, takeClick)
    state.value = (await map.isShown) ? 'shown' : 'failed'
    if (state.value === 'shown') map.mark(point)
    else map.close()
  }

  async function takeClick(point: Point) {
    if (!map) return
    map.mark()
    const name = await latest(map.addressAt(point))
    if (name === undefined || left) return
    if (!name) return void toast.info('这里没有地址，请换个位置')
    text.value = name
    map.mark(point)
    choose({ name, point })
  }

  async function search() {
    if (!map || !text.value) return
    const places = await latest(map.findPlaces(text.value))
    if (places === undefined || left) return
    if (!places) return void toast.error('地图服务没有响应，请稍后重试')
    map.mark()
    const [first] = places
    if (!first) return void toast.info(`没有找到“${text.value}”`)
    map.mark(first.point)
    map.show([0, 1].map((axis) => average(places.map(({ point }) => point[axis]!))) as Point, foundZoom)
    choose(first)
  }

  onMounted(open)
  onBeforeUnmount(() => {
    left = true
    map?.close()
  })
  return { text, state, open, search }
}
