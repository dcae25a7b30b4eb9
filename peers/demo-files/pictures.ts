import { createHash } from 'node:crypto'

/** Three shades of a colour: the ground, the motif's body and its lines. */
const palettes = [
  ['#f3ece2', '#dcc5a4', '#8a6d45'],
  ['#e6efe9', '#b3cfbe', '#4f7a62'],
  ['#e6edf5', '#aec6de', '#4a6d92'],
  ['#f6e8ea', '#e3b5bd', '#99596a'],
  ['#eee9f4', '#c8b9dd', '#6f5a91'],
  ['#f6f0dc', '#e4d08f', '#8c7430'],
] as const

const person = (x: number, head: number, hair: string) => `
  <path class="body" d="M${x - head * 1.7} 290q0 -${head * 2.2} ${head * 1.7} -${head * 2.2}t${head * 1.7} ${head * 2.2}z"/>
  <circle class="skin" cx="${x}" cy="${268 - head * 3}" r="${head}"/>
  <path class="ink" d="M${x - head} ${268 - head * 3}a${head} ${head} 0 0 1 ${head * 2} 0${hair}z"/>`
const short = (head: number) => `q-${head} -${head * 0.7} -${head * 2} 0`
const long = (head: number) => `v${head * 1.5}q-${head * 0.5} -${head * 2} -${head} -${head * 2}t-${head} ${head * 2}`

/** On a field of 400 by 300. */
export const motifs = {
  album: `<path class="body" d="M80 90q60 -26 120 4v156q-60 -30 -120 -4z"/><path class="paper" d="M320 90q-60 -26 -120 4v156q60 -30 120 -4z"/>
    <path class="line" d="M200 94v156M225 122q35 -16 70 -8M225 148q35 -16 70 -8"/><circle class="ink" cx="140" cy="146" r="20"/><path class="ink" d="M106 214q34 -56 68 6z"/>`,
  frame: `<path class="body" d="M110 50h180v210H110z"/><path class="paper" d="M132 72h136v166H132z"/>
    <circle class="ink" cx="236" cy="108" r="14"/><path class="ink" d="M144 226l46 -78 30 44 14 -18 24 52z"/>`,
  crystal: `<path class="body" d="M130 90l30 -34h110l-30 34z"/><path class="paper" d="M130 90h110v160H130z"/><path class="body" d="M240 90l30 -34v160l-30 34z"/>
    <circle class="ink" cx="185" cy="144" r="22"/><path class="ink" d="M148 226q37 -66 74 0z"/>`,
  disk: `<rect class="body" x="90" y="120" width="160" height="80" rx="14"/><path class="paper" d="M250 134h62v52h-62z"/>
    <path class="ink" d="M270 146h14v10h-14zM270 164h14v10h-14z"/><circle class="paper" cx="122" cy="160" r="10"/>`,
  print: `<path class="body" transform="rotate(-10 200 160)" d="M110 70h150v190H110z"/><path class="paper" transform="rotate(6 200 160)" d="M140 64h150v190H140z"/>
    <path class="ink" transform="rotate(6 200 160)" d="M154 78h122v130H154z"/><circle class="paper" transform="rotate(6 200 160)" cx="215" cy="130" r="22"/><path class="paper" transform="rotate(6 200 160)" d="M176 208q39 -80 78 0z"/>`,
  clothes: `<path class="line" d="M200 78q0 -24 16 -24t12 20q-4 14 -28 16"/><path class="body" d="M168 92q32 20 64 0l22 46 -20 10 40 108q-74 28 -148 0l40 -108 -20 -10z"/>
    <path class="line" d="M166 150q34 14 68 0"/>`,
  gift: `<path class="body" d="M110 130h180v120H110z"/><path class="ink" d="M98 104h204v32H98zM188 104h24v146h-24z"/>
    <path class="line" d="M200 102q-50 -60 -64 -24t64 24q50 -60 64 -24t-64 24"/>`,
  camera: `<path class="ink" d="M160 84h80l12 24H148z"/><rect class="body" x="96" y="104" width="208" height="140" rx="16"/>
    <circle class="paper" cx="200" cy="174" r="50"/><circle class="ink" cx="200" cy="174" r="32"/><circle class="paper" cx="276" cy="128" r="8"/>`,
  scene: `<circle class="paper" cx="290" cy="88" r="28"/><path class="body" d="M0 290l110 -150 80 90 60 -70 150 130z"/>
    <path class="ink" d="M0 290q200 -70 400 0zM76 244l22 -60 22 60z"/>`,
  child: person(200, 44, short(44)),
  couple: person(146, 34, short(34)) + person(250, 32, long(32)),
  family: person(104, 32, short(32)) + person(296, 30, long(30)) + person(200, 22, short(22)),
}
export type Motif = keyof typeof motifs

export const font = 'PingFang SC, Microsoft YaHei, Noto Sans CJK SC, sans-serif'
/** The same text always gets the same colours. */
export const paletteOf = (text: string) => palettes[createHash('md5').update(text).digest()[0]! % palettes.length]!
export const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** A motif on a soft colour with its name below; undefined for a motif that there isn't. */
export function drawPicture(motif: string, name: string): string | undefined {
  if (!Object.hasOwn(motifs, motif)) return undefined
  const [ground, body, ink] = paletteOf(motif + name)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 400 400" width="800" height="800">
  <style>.body{fill:${body}}.ink{fill:${ink}}.paper{fill:#fff}.skin{fill:#f7dcc6}.line{fill:none;stroke:${ink};stroke-width:5}</style>
  <path fill="${ground}" d="M0 0h400v400H0z"/>
  <g transform="translate(0 ${name ? 20 : 50})">${motifs[motif as Motif]}</g>
  <text x="200" y="362" text-anchor="middle" font-family="${font}" font-size="26" fill="${ink}">${escaped(name)}</text>
</svg>`
}
