import { useResizeObserver } from '@vueuse/core'
import { computed, ref, type ComponentPublicInstance, type Ref } from 'vue'
import { layOut, type RowAction } from './rowAction'

/** The buttons leave about two thirds of the grid to the data. */
const actionsShare = 0.36

/** The grid that the buttons stand in: `useTemplateRef<ComponentPublicInstance>('grid')`. */
export type ActionGrid = Readonly<Ref<ComponentPublicInstance | null>>

/** Which actions have a button in the rows of a `DataGrid`, for `<ActionButtons>`; its `width` is that of their column. */
export function useActionLayout<Row>(grid: ActionGrid, actions: () => RowAction<Row>[], rows: () => readonly Row[]) {
  const gridWidth = ref(Infinity)
  useResizeObserver(grid, ([entry]) => {
    gridWidth.value = entry!.contentRect.width || gridWidth.value // it has no width while another tab is shown
  })
  return computed(() => layOut(actions(), rows(), gridWidth.value * actionsShare))
}
