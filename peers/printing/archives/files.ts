import { setTimeout as sleep } from 'node:timers/promises'
import { route, type Call } from '../../kernel/endpoint'
import { bodyOf, rangeOf } from '../../kernel/files'
import { demoArchive } from './demoArchive'
import { archiveStates, stateOf } from './list'

async function* slowly(bytes: Buffer, bytesPerSecond = Infinity) {
  const step = Math.min(Math.ceil(bytesPerSecond / 10), bytes.length)
  for (let start = 0; start < bytes.length; start += step) {
    if (start) await sleep(100)
    yield bytes.subarray(start, start + step)
  }
}

async function serve({ collection, params, request, services }: Call) {
  const [found] = collection('exportPackages').where({ key: params.key })
  if (!found || found.isGone || stateOf(found) !== archiveStates.ready) return new Response(null, { status: 404 })

  const range = request.headers.get('range') ?? undefined
  if (range) services.tell(`续传 ${found.zipName}：${range}`)
  const bytes = found.demo && (await demoArchive(found.demo))
  const reply = bytes
    ? rangeOf(found.zipName, bytes.length, range, (start, end) =>
        bodyOf(slowly(bytes.subarray(start, end), found.bytesPerSecond)),
      )
    : services.files.serve(found.stored!, range)
  const fileName = encodeURIComponent(`${found.zipName.replace(/\.zip$/, '')}.zip`)
  reply.headers.set('Content-Type', 'application/zip')
  reply.headers.set('Content-Disposition', `attachment; filename*=UTF-8''${fileName}`)
  return reply
}

export const archiveFileEndpoints = [route('get', 'img/packages/:key/:name', 'open', serve)]
