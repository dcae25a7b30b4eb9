export { default as selectEmployees } from './SelectEmployees.vue'
export type { ChosenStaff, ClerkObj } from './useStaffDialog'
