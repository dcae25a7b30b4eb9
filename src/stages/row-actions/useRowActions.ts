import { EditPen } from '@element-plus/icons-vue'
import { usePhotoControl } from '@/common/photo-control'
import { useRemarks } from '@/common/remarks'
import { roundKeyOf, useArrangements } from '@/common/rounds'
import { useOrderDetail, useRephotograph } from '@/orders'
import { useProductionSheet } from '@/printing'
import type { StageScreen } from '../stage-list/useStageList'
import type { RowAction } from './rowAction'
import { useTextRemark } from './useTextRemark'

/** The buttons that several stages have; each list takes those that it offers. */
export function useRowActions({ stage, list }: StageScreen) {
  const openDetail = useOrderDetail()
  const showRemarks = useRemarks()
  const rephotograph = useRephotograph(stage.remarkStep)
  const arrange = usePhotoControl()
  const showArrangements = useArrangements()
  const openProductionSheet = useProductionSheet()

  return {
    detail: { text: '订单详情', run: (row) => openDetail(row, { readOnly: true }) },
    remarks: {
      text: '备注',
      run: (row) => showRemarks({ row, status: stage.remarkStep }),
      aside: stage.isShooting ? undefined : { icon: EditPen, text: '快速备注', run: useTextRemark(stage.remarkStep) },
    },
    reshoot: {
      text: '重拍',
      isSeldom: true,
      right: stage.reshootRight,
      run: async (row) => (await rephotograph(row)) && list.reload(),
    },
    photoControl: {
      text: '安排工作',
      isSeldom: true,
      right: stage.arranging?.right,
      async run(row) {
        await arrange({ order: row, opensOn: stage.arranging?.opensOn })
        await list.reload()
      },
    },
    arrangements: { text: '拍摄安排', run: (row) => showArrangements({ round: roundKeyOf(row) }) },
    productionSheet: { text: '选片单', isSeldom: true, run: (row) => openProductionSheet(row, 'view') },
  } satisfies Record<string, RowAction>
}
