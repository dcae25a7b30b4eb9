export * from './choices'
export * from './columns'
export { default as elImageViewer } from './ImageViewer.vue'
export { default as Thumbnail } from './Thumbnail.vue'
