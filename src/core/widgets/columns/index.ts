export { default as kestrowDraggble } from './KestrowDraggble.vue'
export { default as ColumnDrawer } from './ColumnDrawer.vue'
export { default as TableColumnTransfer } from './TableColumnTransfer.vue'
