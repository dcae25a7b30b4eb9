export * from './columns'
export { default as ImageViewer } from './ImageViewer.vue'
export { default as Thumbnail } from './Thumbnail.vue'
export { default as CheckboxRow } from './CheckboxRow.vue'
