// Apart from the index, which the main frame needs at start: these bring uploads and regions along.
export { default as RetentionField } from './RetentionField.vue'
export { default as StoreFields } from './StoreFields.vue'
export { default as StoreMap } from './StoreMap.vue'
