export { default as ColumnChoiceDialog } from './ColumnChoiceDialog.vue'
export { customerColumns } from './customerColumns'
export { erpColumns } from './erpColumns'
export { pageSizes } from './pageSizes'
