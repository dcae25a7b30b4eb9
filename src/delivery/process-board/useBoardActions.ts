import { handOver } from '@/common/order-lists'
import { usePhotoControl } from '@/common/photo-control'
import { useProgressDialog } from '@/common/product-progress'
import { remarkSteps, useRemarks } from '@/common/remarks'
import { exportList, useAnswer, type PagedList } from '@/core/blocks'
import { useArrangeWork } from '@/stages'
import { exportBoard, type BoardQuery, type BoardRow } from './board.api'

/** The dialogs save by themselves: the board loads anew when one has closed. */
export function useBoardActions(list: PagedList<BoardRow, BoardQuery>, search: () => Promise<void>) {
  const arrange = usePhotoControl()
  const showProgress = useProgressDialog()
  const showRemarks = useRemarks()
  const editSettings = useAnswer(() => import('../process-settings/ProcessSettings.vue'))

  return {
    arrangeMany: useArrangeWork(list),
    async arrangeOne(row: BoardRow) {
      handOver(row)
      await arrange({ order: row })
      await search()
    },
    async deliver(row: BoardRow) {
      handOver(row)
      await showProgress({ row, onChanged: list.refresh })
      await list.refresh()
    },
    remark: (row: BoardRow) => showRemarks({ row, status: remarkSteps.processBoard }),
    exportRows: () => exportList({ kind: 'address', list, send: exportBoard }),
    async editSettings() {
      await editSettings()
      await list.refresh()
    },
  }
}
