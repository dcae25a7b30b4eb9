import Decimal from 'decimal.js'
import { productNumberOf } from '../common/catalogue/productNumbers'
import { allowed, notAllowed, own } from '../common/organisation/access'
import { shareWithStores } from '../common/sharing'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../kernel/lists'
import type { Studio } from '../kernel/records'
import { catalogueReaders, catalogueWriters, packageWriters } from './menu'
import { dictTypes, type Product } from './records'

interface CategoryChange {
  parentId?: number
  categoryName?: string
  productType?: string
  productTypeId?: number
}

const categoryKind = 1
/** The page's own category for types that are filed in none. */
const unfiled = 99999999999999

const blankProduct = {
  productName: '',
  productPrice: '',
  purchasePrice: '',
  imgUrl: '',
  categoryId: '' as number | '',
  productTypeId: 0,
  pNumber: '',
  remark: '',
  factoryId: '' as number | '',
}

/** A product as lists and pickers read it; some of them know price and size by their older names. */
function productRow({ collection }: Studio, product: Readonly<Product>) {
  return {
    ...product,
    productId: productNumberOf(product.id),
    price: product.productPrice,
    pnumber: product.pNumber,
    categoryName: product.categoryId
      ? (collection('productCategories').find(product.categoryId)?.categoryName ?? '')
      : '',
    productType: collection('dictEntries').find(product.productTypeId)?.value ?? '',
    sourceStoreName: collection('stores').find(product.sourceStoreId)?.name ?? '',
  }
}

const typesOf = ({ collection, store }: Pick<Call, 'collection' | 'store'>, categoryId: number) =>
  collection('dictEntries').where({ storeId: store.id, dictType: dictTypes.productType, parentId: categoryId })

/** A product that is added by its name alone, during an add-on sale, gets a type of its own and no price. */
function addOnFields({ collection, store, body }: Call) {
  if (String(body.dictType) !== '5') return {}
  const type = { storeId: store.id, dictType: dictTypes.productType, value: '加挑产品' }
  return { productTypeId: collection('dictEntries').upsert(type, { parentId: 0 }).id, productPrice: '0' }
}

export const productEndpoints = [
  route('post', 'product/getList', catalogueReaders, (call) => {
    const { collection, store, body } = call
    const price = (product: Product) =>
      Number(Number(body.priceType) === 2 ? product.purchasePrice : product.productPrice)
    const found = filterRows(collection('products').where({ storeId: store.id }), body, {
      status: true,
      productName: true,
      productTypeId: true,
      productTypeIds: 'productTypeId',
      lowPrice: (product, least: string) => price(product) >= Number(least),
      hightPrice: (product, most: string) => price(product) <= Number(most),
      sourceStoreIds: 'sourceStoreId',
    })
    const rows = found.toReversed().map((product) => productRow(call, product))
    return ok(Number(body.isAll) === 1 ? rows : pageOf(rows, body))
  }),
  route('get', 'product/getProductInfo/:id', '/productList', (call) => {
    const product = own(call, 'products', call.params.id)
    return product ? ok(productRow(call, product)) : refuse('该产品不存在或已删除')
  }),
  route('post', 'product/addProduct', catalogueWriters, (call) => {
    const { collection, store, body } = call
    // the package editors add products too
    const rights = body.id === undefined ? ['productList_add', ...packageWriters] : ['productList_edit']
    if (!allowed(call, ...rights)) return notAllowed()
    const form = saveForm({ productPrice: body.price, ...addOnFields(call), ...body }, blankProduct)
    if (!form.productName) return refuse('请输入产品名称')
    if (!own(call, 'dictEntries', form.productTypeId)) return refuse('请选择产品类型')
    if (!/^\d+(\.\d{1,2})?$/.test(form.productPrice)) return refuse('请正确输入价格')
    const namesake = collection('products').where({ storeId: store.id, productName: form.productName })[0]
    if (namesake && namesake.id !== Number(body.id)) return refuse(`产品“${form.productName}”已存在`)
    const saved = {
      ...form,
      categoryId: form.categoryId === unfiled ? ('' as const) : form.categoryId,
      productPrice: new Decimal(form.productPrice).toFixed(2),
    }
    if (body.id === undefined) {
      collection('products').insert({ ...saved, storeId: store.id, sourceStoreId: store.id, status: 0 })
      return ok(null, '添加成功')
    }
    if (!own(call, 'products', body.id)) return refuse('该产品不存在或已删除')
    collection('products').patch(body.id, saved)
    return ok(null, '修改成功')
  }),
  route('post', 'product/updateStatus', 'productList_edit', (call) => {
    const { collection, body } = call
    if (!own(call, 'products', body.id)) return refuse('该产品不存在或已删除')
    collection('products').patch(body.id, { status: Number(body.status) })
    return ok()
  }),
  route('post', 'product/delete', 'productList_delete', (call) => {
    const { collection, body } = call
    if (!own(call, 'products', body.id)) return refuse('该产品不存在或已删除')
    collection('products').remove(body.id)
    return ok(null, '删除成功')
  }),

  route('get', 'product/getProductCategory', 'everybody', (call) => {
    const categories = call.collection('productCategories').where({ storeId: call.store.id })
    return ok({
      categoryList: categories.map(({ id, categoryName }) => {
        const types = typesOf(call, id)
        return {
          id,
          categoryName,
          innerCount: types.length,
          productTypes: types.map((type) => ({ productTypeId: type.id, productType: type.value })),
        }
      }),
      productTypes: typesOf(call, 0).map(({ id, value }) => ({ id, value })),
    })
  }),
  route<CategoryChange>('post', 'product/addProductCategory', catalogueWriters, (call) => {
    const { collection, store, body } = call
    const { parentId, categoryName, productType, productTypeId } = body
    if (categoryName) {
      if (collection('productCategories').where({ storeId: store.id, categoryName })[0])
        return refuse('该产品类目已存在')
      collection('productCategories').insert({ storeId: store.id, categoryName })
      return ok()
    }
    const category = own(call, 'productCategories', parentId)
    if (!category) return refuse('该产品类目不存在或已删除')
    if (productTypeId !== undefined) {
      if (!own(call, 'dictEntries', productTypeId)) return refuse('该产品类型不存在或已删除')
      fileType(call, productTypeId, category.id)
      return ok()
    }
    if (!productType) return refuse('请输入产品类型')
    const type = { storeId: store.id, dictType: dictTypes.productType, value: productType }
    if (collection('dictEntries').where(type)[0]) return refuse('该产品类型已存在')
    collection('dictEntries').insert({ ...type, parentId: category.id })
    return ok()
  }),
  route<{ id: number; type: number }>('post', 'product/deleteProductCategory', 'productList_edit', (call) => {
    const { collection, body } = call
    if (Number(body.type) !== categoryKind) {
      if (!own(call, 'dictEntries', body.id)) return refuse('该产品类型不存在或已删除')
      fileType(call, body.id, 0)
      return ok()
    }
    if (!own(call, 'productCategories', body.id)) return refuse('该产品类目不存在或已删除')
    for (const type of typesOf(call, Number(body.id))) fileType(call, type.id, 0)
    collection('productCategories').remove(body.id)
    return ok()
  }),

  route<{ productIds: number[]; syncStoreIds: number[]; status: string }>(
    'post',
    'product/syncProducts',
    'productList_edit',
    (call) => {
      const { body } = call
      const status = Number(body.status) === 0 ? 1 : 0 // the page says 1 for "on the shelf" here
      const products = body.productIds.map((id) => own(call, 'products', id)).filter((found) => !!found)
      return ok(
        shareWithStores(call, body.syncStoreIds, products, (product, target) =>
          shareProduct(call, product, target.id, status),
        ),
      )
    },
  ),
]

/** Files a product type in a category, with the products of that type. */
function fileType({ collection }: Studio, typeId: number, categoryId: number) {
  collection('dictEntries').patch(typeId, { parentId: categoryId })
  for (const { id } of collection('products').where({ productTypeId: Number(typeId) })) {
    collection('products').patch(id, { categoryId: categoryId || '' })
  }
}

/** Copies a product into another store, on its shelf or off it; returns why it can't. */
export function shareProduct({ collection }: Studio, product: Readonly<Product>, storeId: number, status: number) {
  const { productName } = product
  if (collection('products').where({ storeId, productName })[0]) return `门店已存在该产品：${productName}`
  const value = collection('dictEntries').find(product.productTypeId)?.value ?? ''
  const type = { storeId, dictType: dictTypes.productType, value }
  const { id: productTypeId, parentId } =
    collection('dictEntries').where(type)[0] ?? collection('dictEntries').insert({ ...type, parentId: 0 })
  const { id: _, ...copy } = product
  collection('products').insert({
    ...copy,
    storeId,
    productTypeId,
    categoryId: parentId || '',
    factoryId: '',
    status,
  })
  return undefined
}
