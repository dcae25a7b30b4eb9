export { default as caseModulePicker, type CaseModule } from './CaseModulePicker.vue'
export { default as organizational } from './Organizational.vue'
export type { PickedPerson } from './useStaffPicker'
