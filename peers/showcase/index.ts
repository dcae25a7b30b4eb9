import type { Area } from '../kernel/area'

/** What customers are shown at the counter and on the store's site. */
export const showcase: Area[] = []
