/**
 * Stands in for the AMap web map service, in the browser: a small drawn world with the calls that the client makes.
 * Beyond the two cities there is sea, which has no addresses; the lake has none either.
 */
{
  const streets = {
    杭州: {
      address: '浙江省杭州市',
      /** West, south, east and north edge. */
      land: [119.9, 30.1, 120.42, 30.4],
      water: ['西湖', 120.13, 30.228, 120.157, 30.258],
      northward: { 古墩路: 120.1, 湖滨路: 120.161, 延安路: 120.165, 中河路: 120.174, 秋涛路: 120.196, 钱江路: 120.215 },
      eastward: { 文二西路: 30.283, 体育场路: 30.269, 庆春路: 30.258, 解放路: 30.25, 江南大道: 30.209 },
      places: {
        晨光儿童摄影湖滨店: [120.161, 30.2545],
        晨光婚纱摄影城西店: [120.1, 30.283],
        湖滨步行街: [120.163, 30.2535],
        城站火车站: [120.182, 30.245],
        杭州东站: [120.213, 30.291],
        武林广场: [120.1645, 30.272],
      },
    },
    郑州: {
      address: '河南省郑州市',
      land: [113.5, 34.65, 113.85, 34.85],
      water: ['如意湖', 113.722, 34.771, 113.73, 34.777],
      northward: { 嵩山路: 113.627, 紫荆山路: 113.678, 花园路: 113.683, 中州大道: 113.708, 金水东路: 113.745 },
      eastward: { 农业路: 34.784, 金水路: 34.763, 航海路: 34.72 },
      places: { 二七广场: [113.665, 34.752], 郑州火车站: [113.658, 34.7458], 郑州东站: [113.777, 34.759] },
    },
  }
  const cities = Object.values(streets)
  const within = ([lng, lat], [west, south, east, north]) => lng > west && lng < east && lat > south && lat < north
  const lngLat = ([lng, lat]) => ({ lng, lat, getLng: () => lng, getLat: () => lat })
  /** Answers come later, as from a real service. */
  const later = (done, ...answer) => setTimeout(() => done(...answer), 120)

  class Map {
    markers = new Set()
    handlers = []

    constructor(container, { center, zoom }) {
      Object.assign(this, { container, center, zoom })
      this.picture = container.appendChild(document.createElement('div'))
      this.picture.style.cssText = 'position:relative;height:100%;overflow:hidden;cursor:pointer;touch-action:none'
      this.picture.addEventListener('pointerdown', (event) => this.press(event))
      this.picture.addEventListener('wheel', (event) => {
        event.preventDefault()
        this.setZoomAndCenter(Math.min(18, Math.max(10, this.zoom - Math.sign(event.deltaY))), this.center)
      })
      this.observer = new ResizeObserver(() => this.draw())
      this.observer.observe(container)
      this.draw()
    }

    on(_, handler) {
      this.handlers.push(handler)
    }

    setZoomAndCenter(zoom, center) {
      Object.assign(this, { zoom, center })
      this.draw()
    }

    destroy() {
      this.observer.disconnect()
      this.picture.remove()
    }

    get scale() {
      const perDegree = (256 * 2 ** this.zoom) / 360
      return [perDegree, -perDegree / Math.cos((this.center[1] * Math.PI) / 180)]
    }

    get middle() {
      return [this.container.clientWidth / 2, this.container.clientHeight / 2]
    }

    pixelOf = (point) => point.map((part, axis) => this.middle[axis] + (part - this.center[axis]) * this.scale[axis])
    pointAt = (pixel) => pixel.map((part, axis) => this.center[axis] + (part - this.middle[axis]) / this.scale[axis])

    /** A press that moves drags the map, any other one is a click. */
    press(start) {
      const { center } = this
      let dragged = false
      const move = ({ clientX, clientY }) => {
        const way = [clientX - start.clientX, clientY - start.clientY]
        dragged ||= Math.hypot(...way) > 4
        if (dragged)
          this.setZoomAndCenter(
            this.zoom,
            [0, 1].map((axis) => center[axis] - way[axis] / this.scale[axis]),
          )
      }
      const release = ({ clientX, clientY }) => {
        removeEventListener('pointermove', move)
        if (dragged) return
        const { left, top } = this.container.getBoundingClientRect()
        const lnglat = lngLat(this.pointAt([clientX - left, clientY - top]))
        for (const handler of this.handlers) handler({ lnglat })
      }
      addEventListener('pointermove', move)
      addEventListener('pointerup', release, { once: true })
    }

    draw() {
      const box = ([west, south, east, north], look) => {
        const [[left, bottom], [right, top]] = [this.pixelOf([west, south]), this.pixelOf([east, north])]
        return `<rect x="${left}" y="${top}" width="${right - left}" height="${bottom - top}" ${look}/>`
      }
      const label = (text, point, look = 'fill="#646a73"') => {
        const [x, y] = this.pixelOf(point)
        return `<text x="${x}" y="${y}" ${look}>${text}</text>`
      }
      const road = (from, to) => {
        const [[x1, y1], [x2, y2]] = [this.pixelOf(from), this.pixelOf(to)]
        return `<line x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}" stroke="#fff" stroke-width="${this.zoom - 7}"/>`
      }
      const drawings = cities.map(({ land, water: [lake, ...shore], northward, eastward, places }) => {
        const [west, south, east, north] = land
        const names = this.zoom > 12
        return [
          box(land, 'fill="#f2efe6"'),
          ...Object.values(northward).map((lng) => road([lng, south], [lng, north])),
          ...Object.values(eastward).map((lat) => road([west, lat], [east, lat])),
          box(shore, 'rx="12" fill="#b5d5e8"'),
          label(lake, [(shore[0] + shore[2]) / 2, (shore[1] + shore[3]) / 2], 'fill="#4a6d92"'),
          ...(names ? Object.entries(northward).map(([name, lng]) => label(name, [lng, this.center[1]])) : []),
          ...(names ? Object.entries(eastward).map(([name, lat]) => label(name, [this.center[0], lat])) : []),
          ...Object.entries(places).map(([name, point]) => label(`• ${name}`, point, 'fill="#1f2329"')),
        ].join('')
      })
      const pins = [...this.markers].map((marker) => {
        const [x, y] = this.pixelOf(marker.position)
        return `<path data-marker d="M${x} ${y}l-10 -20a12 12 0 1 1 20 0z" fill="#d9363e" stroke="#fff"/>`
      })
      this.picture.innerHTML = `<svg width="100%" height="100%" font-size="12" font-family="sans-serif"
        style="background:#cfe3ee;user-select:none">${drawings.join('')}${pins.join('')}</svg>`
    }
  }

  class Marker {
    constructor({ map, position }) {
      this.position = position
      this.setMap(map)
    }

    setMap(map) {
      this.map?.markers.delete(this)
      this.map?.draw()
      this.map = map
      map?.markers.add(this)
      map?.draw()
    }
  }

  class PlaceSearch {
    constructor({ city }) {
      this.city = city
    }

    search(text, done) {
      const preferred = Object.keys(streets).sort((a, b) => (b === this.city) - (a === this.city))
      const places = preferred.flatMap((city) => Object.entries(streets[city].places))
      const pois = places
        .filter(([name]) => name.includes(text) || text.includes(name))
        .map(([name, point]) => ({ name, location: lngLat(point) }))
      if (pois.length) later(done, 'complete', { info: 'OK', poiList: { pois } })
      else later(done, 'no_data', {})
    }
  }

  class Geocoder {
    getAddress(point, done) {
      const city = cities.find(({ land, water: [, ...shore] }) => within(point, land) && !within(point, shore))
      if (!city) return later(done, 'no_data', {})
      const roads = [city.northward, city.eastward].flatMap((names, axis) =>
        Object.entries(names).map(([name, place]) => ({ name, away: Math.abs(point[axis] - place), along: 1 - axis })),
      )
      const { name, along } = roads.sort((a, b) => a.away - b.away)[0]
      const number = Math.round((point[along] - city.land[along]) * 5000)
      later(done, 'complete', { info: 'OK', regeocode: { formattedAddress: `${city.address}${name}${number}号` } })
    }
  }

  window.AMap = { Map, Marker, PlaceSearch, Geocoder }
  const ready = document.currentScript && new URL(document.currentScript.src).searchParams.get('callback')
  if (ready) window[ready]()
}
