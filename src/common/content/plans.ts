import { storeApi } from '@/common/apis'
import { fetchFile } from '@/core/blocks'
import { idFrom } from '@/core/helpers/numbers'

const uses = { view: 1, download: 2 }

/** Counts that somebody has read or downloaded a plan of the knowledge base. Nobody has to know when that fails. */
export const countPlan = (id: number | string, use: keyof typeof uses) =>
  storeApi.post('/sorvane/caseLibrary/updateBrowserOrDownNum', { id: idFrom(id), type: uses[use] }, { quiet: true })

/** Fetches the archive of a plan and counts that. False when there is nothing to fetch; the user knows then. */
export async function downloadPlan({ id, zipUrl }: { id: number; zipUrl: string }) {
  if (!fetchFile(zipUrl)) return false
  await countPlan(id, 'download')
  return true
}
