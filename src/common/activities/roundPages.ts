import type { PhonePages } from './Phone.vue'
import type { RoundActivityKind } from './roundActivity.api'

/** How the customers' pages of a preview and of an album lead to each other. */
export const roundPages: Record<RoundActivityKind, PhonePages> = {
  preview: {
    first: 'groupForesight',
    others: { Foresight: 'groupForesight', Welfare: 'groupWelfare' },
    otherwise: 'groupGift',
  },
  album: { first: 'groupTwovolumes', others: { welfare: 'groupTwowelfare' } },
}
