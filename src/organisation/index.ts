export { useRoleDialog } from './roles/dialogs'
