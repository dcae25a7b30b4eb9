import type { ImportFile } from '@/common/imports/imports'
import { desktopHost } from '@/core/host'
import { isPicture } from '../imports/choice/fileRules'

/** The copies that travel with a photo, by the word that begins their names. They lie on the disk until `drop`. */
export interface Copies {
  files: Partial<Record<'sample' | 'thumbnail', Blob>>
  drop: () => void
}

const none: Copies = { files: {}, drop() {} }

/** A photo whose copies fail is sent without. */
export async function copiesOf({ path, type, name }: ImportFile): Promise<Copies> {
  if (!isPicture({ type })) return none
  const host = desktopHost()!
  try {
    const made = await host.copyPhoto(path)
    const paths = [made.sample, made.thumbnail]
    const [sample, thumbnail] = await host.filesOf(paths)
    // what can't be removed now goes at the host's next start
    const drop = () => void Promise.allSettled(paths.map((copy) => host.removeFile(copy)))
    return { files: { sample, thumbnail }, drop }
  } catch (error) {
    console.warn('压缩失败!', name, (error as Error).message)
    return none
  }
}
