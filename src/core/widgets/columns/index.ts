export { default as ColumnDrawer } from './ColumnDrawer.vue'
