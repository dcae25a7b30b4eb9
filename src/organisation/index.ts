export { useRoleDialog } from './roles/dialogs'
export { useStaffDialog } from './staff-form/dialogs'
export { staffForms, type StaffFormDefinition } from './staff-form/staffForms'
