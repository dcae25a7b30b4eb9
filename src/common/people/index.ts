export { default as BabyRows } from './BabyRows.vue'
export { default as LunarDate } from './LunarDate.vue'
export { blankBaby, oppositeSex, optionalPhone, personNames, sexes } from './people'
export type { Baby, Occasion } from './people'
