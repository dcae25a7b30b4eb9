export * from './factories.api'
export {
  findProducts,
  loadProductCategories,
  productTypeOptions,
  unfiledCategory,
  type CatalogueProduct,
  type ProductCategories,
} from './products.api'
export { default as ProductChoice } from './ProductChoice.vue'
export { default as ProductPicker, type PickedProduct } from './ProductPicker.vue'
export { default as ProductTypeField } from './ProductTypeField.vue'
