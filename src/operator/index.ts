/** What each of a store's staff does with the products: `<StoreData :store-id />`. */
export { default as StoreData } from './reports/store-data/StoreData.vue'
