import { isHomeVisit } from '@/common/slots'
import { useAnswer } from '@/core/blocks'
import type { ArrangedGuest } from './forms'

/** Opens the dialog that fits a guest; ends when it has closed. */
export function useArranging() {
  const arrangeShooting = useAnswer(() => import('./ShootingDialog.vue'))
  const arrangeHomeVisit = useAnswer(() => import('./HomeVisitDialog.vue'))
  return (guest: ArrangedGuest) => (isHomeVisit(guest) ? arrangeHomeVisit : arrangeShooting)({ guest })
}
