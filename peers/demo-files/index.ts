import { join } from 'node:path'
import { Readable } from 'node:stream'
import { Hono } from 'hono'
import { ZipFile } from 'yazl'
import { serveFile } from '../kernel/files'
import { drawAvatar, drawPadSignature, drawSeal, drawSignature, drawWatermarkSample } from './marks'
import { drawPicture, type Motif } from './pictures'
import { drawQrCode } from './qrCode'

export type { Motif }

export const demoFilesAddress = '/uploadFile/demo'

/** A picture for the demo studio: a motif with its name below. */
export const picture = (motif: Motif, name = '') => `${demoFilesAddress}/${motif}/${encodeURIComponent(name)}.svg`

export const avatar = (name: string) => `${demoFilesAddress}/avatar/${encodeURIComponent(name)}.svg`
export const signature = (name: string) => `${demoFilesAddress}/signature/${encodeURIComponent(name)}.svg`
export const seal = (storeName: string) => `${demoFilesAddress}/seal/${encodeURIComponent(storeName)}.svg`
export const padSignature = (name: string) => `${demoFilesAddress}/pad/${encodeURIComponent(name)}.svg`

/** The picture of a QR code. */
export const qrCode = (text: string) => `${demoFilesAddress}/qr/${encodeURIComponent(text)}.svg`

/** A few seconds of film, drawn for the demo. */
export const demoFilm = `${demoFilesAddress}/film.mp4`

/** One of the studio's photos, as a JPEG; every third stands upright. */
export const demoPhoto = (number: number) => `${demoFilesAddress}/photos/${number}.jpg`

/** An archive with a plan and its poster. */
export const planArchive = (motif: Motif, title: string) =>
  `${demoFilesAddress}/plans/${motif}/${encodeURIComponent(title)}.zip`

const nameOf = (file: string) => file.replace(/\.\w+$/, '')
const svg = { 'Content-Type': 'image/svg+xml' }

/** Of the kinds of activities. */
const logos: Record<string, Motif> = { 呼朋唤友: 'gift', 花絮抢先看: 'camera', 先睹为快: 'frame', 一册两本: 'album' }

/** The files that the demo studio's records speak of, made when they are asked for. */
export const demoFiles = new Hono()
  .get('/film.mp4', ({ req }) => serveFile(join(import.meta.dirname, 'film.mp4'), 'film.mp4', req.header('range')))
  .get('/market/activityLogo/:file', ({ req, body, notFound }) => {
    const drawing = drawPicture(logos[nameOf(req.param('file'))] ?? '', '')
    return drawing ? body(drawing, 200, svg) : notFound()
  })
  .get('/qr/:file', ({ req, body }) => body(drawQrCode(nameOf(req.param('file'))), 200, svg))
  .get('/avatar/:file', ({ req, body }) => body(drawAvatar(nameOf(req.param('file'))), 200, svg))
  .get('/signature/:file', ({ req, body }) => body(drawSignature(nameOf(req.param('file'))), 200, svg))
  .get('/seal/:file', ({ req, body }) => body(drawSeal(nameOf(req.param('file'))), 200, svg))
  .get('/pad/:file', ({ req, body }) => body(drawPadSignature(nameOf(req.param('file'))), 200, svg))
  .get('/sample/original/*', ({ req, body }) => body(drawWatermarkSample(req.query('x-oss-process') ?? ''), 200, svg))
  .get('/plans/:motif/:file', ({ req, body, notFound }) => {
    const title = nameOf(req.param('file'))
    const poster = drawPicture(req.param('motif'), title)
    if (!poster) return notFound()
    const plan = `${title}\n\n一、活动前两周：确定名额和礼品，把海报发到门店朋友圈。\n二、活动当天：门口摆好签到台，拍照后现场送一张小照片。\n三、活动后三天：逐个回访，把精修照片发给家长。\n`
    const archive = new ZipFile()
    archive.addBuffer(Buffer.from(poster), '海报.svg')
    archive.addBuffer(Buffer.from(plan), '活动方案.txt')
    archive.end()
    return body(Readable.toWeb(archive.outputStream as Readable) as ReadableStream, 200, {
      'Content-Type': 'application/zip',
    })
  })
  .get('/:motif/:file', ({ req, body, notFound }) => {
    const drawing = drawPicture(req.param('motif'), nameOf(req.param('file')))
    return drawing ? body(drawing, 200, svg) : notFound()
  })
