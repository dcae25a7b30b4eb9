export { default as ColumnChoiceDialog } from './ColumnChoiceDialog.vue'
export { default as ColumnDrawer } from './ColumnDrawer.vue'
