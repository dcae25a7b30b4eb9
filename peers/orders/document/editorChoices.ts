import type { Family } from '../../../src/orders/order-editor/orderEditor.api'
import { orderEditors } from '../../common/callers'
import type { Customer } from '../../common/customers/customer'
import { inGroup, outOfReach, own } from '../../common/organisation/access'
import { deleteChannel } from '../../customers/settings/channels'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { customersMatching, foundCustomer } from './endpoints'

export function seedShotTypes({ collection }: Studio) {
  for (const { id: storeId } of collection('stores').all()) {
    for (const shotType of ['内景', '外景', '内外景', '旅拍'])
      collection('orderShotTypes').insert({ storeId, shotType })
  }
}

function familyOf(call: Call, customer: Readonly<Customer>): Family {
  const known = foundCustomer(call, customer)
  const { province, provinceName, city, cityName, country, countryName, address } = known
  const { channelId, promoterId, promoterName, promoterMobile, customerSex, spouseSex } = known
  return {
    motherMsg: {
      customerId: known.customerId,
      motherName: known.name,
      motherMobile: known.mobile,
      birthday: known.birthday,
      isLunar: String(known.isLunar),
      isLeapMonth: known.isLeapMonth,
    },
    fatherMsg: {
      fatherName: known.spouseName,
      fatherMobile: known.spouseMobile,
      birthday: known.spouseBirthday,
      isLunar: String(known.isLunar2),
      isLeapMonth: known.isLeapMonth2,
    },
    babyMsgs: known.babys,
    province,
    provinceName,
    city,
    cityName,
    country,
    countryName,
    address,
    channelId,
    promoterId,
    promoterName,
    promoterMobile,
    customerSex,
    spouseSex,
  }
}

/** The big class of the sources that are added while an order is edited. */
const otherSources = '其他来源'

/** What the order editors choose from. Their customer sources are the channels below the big classes. */
export const editorChoiceEndpoints = [
  route('get', 'sorvane/customer/findByPhone', orderEditors, (call) => {
    const page = pageOf(customersMatching(call, call.query.searchInfo), call.query)
    return ok({ ...page, content: page.content.map((customer) => familyOf(call, customer)) })
  }),

  route('get', 'sorvane/erpOrder/selectcome', orderEditors, (call) => {
    const store = inGroup(call, call.query.storeId)
    if (!store) return outOfReach()
    const isOwn = store.id === call.store.id
    const channels = call
      .collection('channels')
      .where({ storeId: store.id })
      .filter(({ parentId }) => parentId)
    return ok(
      channels.map(({ id, channelName: value, channelType }) => ({
        id,
        value,
        storeId: isOwn && channelType ? store.id : 0,
      })),
    )
  }),
  route<{ value?: string }>('post', 'product/dict/insertCustomerCome', orderEditors, ({ collection, store, body }) => {
    const channels = collection('channels')
    const name = body.value?.trim()
    if (!name) return refuse('请输入信息')
    if (channels.where({ storeId: store.id, channelName: name }).length) return refuse(`“${name}”已存在`)
    const add = (channelName: string, parentId: number) =>
      channels.insert({
        storeId: store.id,
        parentId,
        channelName,
        sort: '',
        status: 1,
        channelType: 1,
        exploiterId: 0,
      })
    const [bigClass] = channels.where({ storeId: store.id, parentId: 0, channelName: otherSources })
    add(name, (bigClass ?? add(otherSources, 0)).id)
    return ok(null, '添加成功')
  }),
  route('delete', 'sorvane/erpOrder/delCome', orderEditors, (call) => deleteChannel(call, call.query.id)),

  route('get', 'sorvane/erpOrder/getShotTypes', orderEditors, (call) => {
    const store = inGroup(call, call.query.storeId)
    return store ? ok(call.collection('orderShotTypes').where({ storeId: store.id })) : outOfReach()
  }),
  route<{ shotType?: string }>('post', 'sorvane/erpOrder/addShotType', orderEditors, ({ collection, store, body }) => {
    const entry = { storeId: store.id, shotType: body.shotType?.trim() ?? '' }
    if (!entry.shotType || entry.shotType.length > 20) return refuse('请输入有效的拍摄类型')
    if (collection('orderShotTypes').where(entry).length) return refuse(`“${entry.shotType}”已存在`)
    collection('orderShotTypes').insert(entry)
    return ok(null, '添加成功')
  }),
  route<{ id: number }>('post', 'sorvane/erpOrder/deleteShotType', orderEditors, (call) => {
    const entry = own(call, 'orderShotTypes', call.body.id)
    if (!entry) return refuse('该拍摄类型不存在或已删除')
    call.collection('orderShotTypes').remove(entry.id)
    return ok(null, '删除成功')
  }),
]
