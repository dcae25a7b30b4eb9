import { useImageServer } from '@/common/image-server'
import { useAnswer } from '@/core/blocks'
import type { RowAction } from '../row-actions/rowAction'
import type { StageScreen } from '../stage-list/useStageList'

/** The row action 查看 of any stage's list. It checks the image server first. */
export function usePhotoBrowser({ stage, list, can }: StageScreen): RowAction {
  const imageServer = useImageServer()
  const browse = useAnswer(() => import('./PhotoBrowser.vue'))
  return {
    text: '查看',
    async run(row) {
      if (await imageServer.ready()) await browse({ stage, row, can, onChanged: () => void list.refresh() })
    },
  }
}
