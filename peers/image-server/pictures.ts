import { Hono } from 'hono'
import type { Media } from '../common/stages/records'
import { serveFile } from '../kernel/files'
import type { Studio } from '../kernel/records'
import { tagOf, type PhotoSize } from '../stages/mediaRows'
import type { Disk } from './disk'

/** Shows the photos and films that `isThere`, at the addresses of their rows. */
export const showMedia = ({ collection }: Studio, disk: Disk, isThere: (item: Media) => boolean) =>
  new Hono().get('/:kind{photos|videos}/:tag/:size{full|large|small}/:name', async ({ req, body }) => {
    const { kind, tag, name } = req.param()
    const size = req.param('size') as PhotoSize
    const item = collection(kind as 'photos' | 'videos').find(parseInt(tag))
    // a name that was sent unencoded and lost its end on the way finds nothing, as on a real disk
    const isMeant = item && tagOf(item) === tag && ('imgName' in item ? item.imgName : item.videoName) === name
    const path = isMeant && isThere(item) && (await disk.pathOf(item.file, size))
    return path ? serveFile(path, size === 'full' ? name : 'preview.jpg', req.header('range')) : body(null, 404)
  })
