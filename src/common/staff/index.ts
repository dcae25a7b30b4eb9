export { default as SelectEmployees } from './dialog/SelectEmployees.vue'
export { default as CaseModulePicker, type CaseModule } from './picker/CaseModulePicker.vue'
export { default as PickerField } from './picker/PickerField.vue'
export { default as StaffPicker } from './picker/StaffPicker.vue'
export type { PickedPerson } from './picker/useStaffPicker'
export { default as StaffCondition } from './StaffCondition.vue'
export { default as StaffField } from './StaffField.vue'
export { useJoinedStaff } from './useJoinedStaff'
export { groupStaffFilter, organisationFilter } from './filters/staffFilters'
export {
  departmentChoices,
  loadDepartments,
  useDepartments,
  type Department,
  type DepartmentChoice,
} from './departments/useDepartments'
export { storeDepartments, useStaffNames } from './departments/storeDepartments'
export { loadRoles, reloadRoles, useRoles, type Role } from './useRoles'
export { loadStaffByPost, staffByPost, type PostList } from './staffByPost'
export { staffStates } from './staffStates'
