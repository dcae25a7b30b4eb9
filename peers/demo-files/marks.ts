import { drawPicture, escaped, font, paletteOf } from './pictures'

/** The end of someone's name on a colour of their own. */
export function drawAvatar(name: string): string {
  const [, body, ink] = paletteOf(name)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 80 80" width="160" height="160">
  <path fill="${body}" d="M0 0h80v80H0z"/>
  <text x="40" y="49" text-anchor="middle" font-family="${font}" font-size="26" fill="${ink}">${escaped(name.slice(-2))}</text>
</svg>`
}

/** A name as a customer writes it on a tablet. */
export const drawSignature = (name: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 200" width="800" height="400" font-family="${font}">
  <text x="230" y="130" font-size="72" text-anchor="middle" transform="rotate(-5 200 100) skewX(-16)">${escaped(name)}</text>
  <path d="M70 165q150-30 270-25" fill="none" stroke="#000" stroke-width="3" stroke-linecap="round"/>
</svg>`

/** A store's round red seal. */
export const drawSeal = (name: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200" width="400" height="400" fill="#d9363e" font-family="${font}">
  <circle cx="100" cy="100" r="94" fill="none" stroke="#d9363e" stroke-width="5"/>
  <path id="rim" fill="none" d="M48 140a66 66 0 1 1 104 0"/>
  <text font-size="23" letter-spacing="6" text-anchor="middle"><textPath href="#rim" startOffset="50%">${escaped(name)}</textPath></text>
  <path d="M100 70l7 21h22l-18 13 7 21-18-13-18 13 7-21-18-13h22z"/>
  <text x="100" y="164" font-size="17" text-anchor="middle">演示专用章</text>
</svg>`

/**
 * The sample photograph with the tiled text watermark that the storage's processing parameters ask for:
 * "image/resize,p_35/watermark,size_100,text_…,t_3,rotate_45".
 */
export function drawWatermarkSample(process: string): string {
  const parameter = (name: string) => new RegExp(`,${name}_([^,/]*)`).exec(process)?.[1] ?? ''
  const text = Buffer.from(parameter('text'), 'base64url').toString()
  // as if the photograph were 2000 pixels wide
  const size = (Number(parameter('size')) || 40) / 5
  const opacity = Number(parameter('t') || 100) / 100
  const watermark = `<pattern id="mark" patternUnits="userSpaceOnUse" width="${size * (text.length + 2)}" height="${size * 3}" patternTransform="rotate(${Number(parameter('rotate')) || 0})">
    <text y="${size}" font-family="${font}" font-size="${size}" opacity="${opacity || 0}">${escaped(text)}</text>
  </pattern><path fill="url(#mark)" d="M0 0h400v400H0z"/>`
  return drawPicture('family', '')!.replace('</svg>', () => `${watermark}</svg>`)
}

/** A name as the signing pad takes it: lying on its side. */
export const drawPadSignature = (name: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="70" height="190">
  <text transform="rotate(90) skewX(-14)" x="4" y="-16" font-family="${font}" font-size="46" font-weight="300">${escaped(name.slice(0, 4))}</text>
</svg>`
