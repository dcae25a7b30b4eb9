import { demoFiles, demoFilesAddress } from '../demo-files'
import type { Services } from '../kernel/endpoint'

/** A file by its address, drawn for the demo or uploaded, as a download of this name. */
export async function downloadOf({ files }: Pick<Services, 'files'>, url: string, savedAs: string) {
  const { status, body, headers } = await (url.startsWith(demoFilesAddress)
    ? demoFiles.request(url.slice(demoFilesAddress.length))
    : files.serve(url.split('/').at(-1)!))
  return new Response(body, {
    status,
    headers: {
      'Content-Type': headers.get('Content-Type') ?? '',
      'X-Content-Type-Options': 'nosniff',
      'Content-Disposition': `attachment; filename*=UTF-8''${encodeURIComponent(savedAs)}`,
    },
  })
}
