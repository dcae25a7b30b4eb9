export { useRoleDialog } from './roles/dialogs'
export { useStoreAccounts } from './store-accounts'
export { useStaffDialog } from './staff-form/dialogs'
export { staffForms } from './staff-form/staffForms'
