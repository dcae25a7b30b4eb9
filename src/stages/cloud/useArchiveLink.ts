import { reactive, ref } from 'vue'
import type { RoundKey } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { usePolling } from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { PhotoStage } from '../stages'
import { loadArchive, startPacking } from './cloud.api'

export const packingText = '下载链接正在生成中,请稍后查看'

/**
 * The link by which customers download the pushed photos of a stage. While `when` holds it is asked for until it is
 * there; the image server is told once to pack what isn't packed.
 */
export function useArchiveLink(round: RoundKey, stage: PhotoStage, when: () => boolean = () => true) {
  const address = ref('')
  /** Why there will be none. */
  const problem = ref('')
  let hasAskedForPacking = false

  async function look() {
    const found = await loadArchive(round, stage)
    if (!found.ok) problem.value = found.msg
    else if (found.data.result === 1)
      address.value = found.data.downloadUrl ? new URL(found.data.downloadUrl, location.href).href : ''
    else if (!signedInUser().imgServer) problem.value = '暂无下载链接' // only an image server packs
    else if (!hasAskedForPacking) {
      hasAskedForPacking = true
      void startPacking(round, stage) // whatever it answers, and however late, the next look tells
    }
  }
  usePolling(look, 2000, () => when() && !address.value && !problem.value)

  const copy = () =>
    navigator.clipboard.writeText(address.value).then(
      () => toast.success('复制成功'),
      () => toast.error('复制失败'),
    )

  return reactive({ address, problem, copy })
}
