import { motifs, paletteOf } from './pictures'

const pictureCount = 30

/** The demo's thousands of photos share a few pictures. */
export const demoPhotoFile = (number: number) => `demo-${number % pictureCount}`
export const demoFilmFile = 'demo-film'

export function demoNumberOf(file: string) {
  const number = /^demo-(\d\d?)$/.exec(file)?.[1]
  return number === undefined ? undefined : Number(number)
}

/** People before a backdrop with spots of light; every third picture stands upright. */
export function drawDemoPhoto(number: number, longSide: number) {
  const [width, height] = number % 3 === 1 ? [300, 450] : [450, 300]
  const [ground, body, ink] = paletteOf(`backdrop ${number}`)
  const [, clothes, hair] = paletteOf(`clothes ${number}`)
  const lights = Array.from({ length: 14 }, (_, light) => {
    const spread = (factor: number, range: number) => ((number + 3) * (light + 1) * factor + light * light * 31) % range
    return `<circle cx="${spread(53, width)}" cy="${spread(29, height * 0.7)}" r="${8 + spread(7, 26)}"/>`
  })
  const motif = (['child', 'family', 'child', 'couple', 'child'] as const)[number % 5]!
  const zoom = (motif === 'child' ? 1.05 + (number % 4) * 0.07 : 1) * (width < height && motif !== 'child' ? 0.9 : 1.1)
  const middle = width / 2 + (motif === 'child' ? ((number % 7) - 3) * 12 : 0)
  const scale = longSide / 450
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${Math.round(width * scale)}" height="${Math.round(height * scale)}">
  <style>.body{fill:${clothes};stroke:#fff;stroke-width:2}.ink{fill:${hair}}.skin{fill:#f7dcc6}</style>
  <linearGradient id="backdrop" x2="0.4" y2="1"><stop stop-color="${ground}"/><stop offset="0.6" stop-color="${body}"/><stop offset="1" stop-color="${ink}"/></linearGradient>
  <path fill="url(#backdrop)" d="M0 0h${width}v${height}H0z"/>
  <g fill="#fff" fill-opacity="0.28">${lights.join('')}</g>
  <g transform="translate(${middle} ${height + 2}) scale(${zoom}) translate(-200 -290)">${motifs[motif]}</g>
</svg>`
}
