export {
  findProducts,
  loadProductCategories,
  productTypeOptions,
  unfiledCategory,
  type CatalogueProduct,
  type ProductCategories,
} from './products.api'
export { default as ProductChoice } from './ProductChoice.vue'
export { default as ProductTool, type PickedProduct } from './ProductTool.vue'
export { default as ProductTypeField } from './ProductTypeField.vue'
