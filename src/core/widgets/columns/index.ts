export { default as kestrowDraggble } from './KestrowDraggble.vue'
export { default as tabledraggble } from './ColumnDrawer.vue'
export { default as tableColumnTransfer } from './TableColumnTransfer.vue'
