export { default as MapPicker } from './MapPicker.vue'
export type { MapStart } from './useMapPoint'
