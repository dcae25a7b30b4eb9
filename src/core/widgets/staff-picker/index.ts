export { default as caseModulePicker, type CaseModule } from './CaseModulePicker.vue'
export { default as organizational } from './Organizational.vue'
export { default as StaffField } from './StaffField.vue'
export type { PickedPerson } from './useStaffPicker'
