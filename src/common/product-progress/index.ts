import { useAnswer } from '@/core/blocks'

export { default as MenuCell } from './MenuCell.vue'
export * from './guards'
export * from './product'
export {
  loadProgress,
  loadReworkCategories,
  loadWaitingOfRounds,
  loadWaitingProducts,
  type WaitingProduct,
} from './progress.api'
export { useFactoryMenu } from './useFactoryMenu'
export { useProductPictures } from './useProductPictures'

/**
 * The products of a round with their progress, to look at and to move.
 *
 *     const showProgress = useProgressDialog()
 *     await showProgress({ row, onChanged: list.reload })
 */
export const useProgressDialog = () => useAnswer(() => import('./ProgressDialog.vue'))
