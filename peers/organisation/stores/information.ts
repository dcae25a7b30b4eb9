import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import { groupKeepers, storeAdminPage } from '../../common/callers'
import { activitiesOf } from '../../common/marketing/activities'
import { allStores, isLeader, isOperator, outOfReach, own, reach } from '../../common/organisation/access'
import { blankStoreDetails, blankStoreRegister, type Store } from '../../common/organisation/records'
import { storeFrontOf } from '../../common/organisation/storeFront'
import { isRetention, settingsOf } from '../../common/organisation/storeSettings'
import { foundStore } from './foundStore'
import { carriedSettings, storeRow } from './rows'

const storeEditors = 'ownStore_edit'

/** What the operator keeps about a store. The forms of others hold it too, but change nothing of it. */
function registerOf(call: Call, stored: Pick<Store, 'storeType' | 'managerName'>) {
  const { storeType, managerName } = stored
  if (!isOperator(call)) return { storeType, managerName }
  const { manageName, ...register } = saveForm(call.body, { ...blankStoreRegister, storeType, manageName: managerName })
  return { ...register, managerName: manageName }
}

/**
 * The group that a new store joins: the user's own. The operator may name another, and founds one with each store that
 * has a manager of its own.
 */
function groupOfNew(call: Call): number | undefined {
  const { storeGroupId, manageName } = call.body
  if (isOperator(call) && (storeGroupId || manageName)) return storeGroupId ? Number(storeGroupId) : undefined
  return call.store.storeGroupId
}

const isOutside = (value: unknown, min: number, max: number) =>
  value !== '' && !(Number(value) >= min && Number(value) <= max)

/** Saves a store's form, with the settings that travel in it, into a stored store or a new one. */
function saveStore(call: Call, stored?: Readonly<Store>) {
  const { collection, body } = call
  const { storeName, customerServerMobile, logo, ...details } = saveForm(body, {
    ...blankStoreDetails,
    storeName: '',
    customerServerMobile: '',
    logo: '',
  })
  const name = storeName.trim()
  if (!name) return refuse('请输入门店名称')
  if (!details.city || (!details.address && !isOperator(call))) return refuse('请把门店地址填写完整')
  if (!customerServerMobile && !isOperator(call)) return refuse('请输入客服电话')
  if (isOutside(details.watermarkTransparent, 0, 100)) return refuse('水印透明度只能是0到100')
  if (isOutside(details.watermarkFontSize, 1, 1000)) return refuse('水印文字大小只能是1到1000')
  if (body.orderDelTime !== undefined && !isRetention(body.orderDelTime)) return refuse('请选择照片的删除时间')
  const storeGroupId = stored ? stored.storeGroupId : groupOfNew(call)
  if (storeGroupId && !collection('storeGroups').find(storeGroupId)) return refuse('该集团不存在或已删除')
  const namesakes = allStores(call, storeGroupId ? { storeGroupId } : {}).filter((store) => store.name === name)
  if (namesakes.some((other) => other !== stored)) return refuse(`门店“${name}”已存在`)

  const fields = {
    ...details,
    ...registerOf(call, stored ?? { storeType: call.store.storeType, managerName: call.clerk.name }),
    // one of the forms sends the codes as numbers
    province: String(details.province),
    city: String(details.city),
    country: String(details.country),
    telephone: String(details.telephone),
    name,
    phone: customerServerMobile,
    logoUrl: logo,
  }
  const store = stored ? collection('stores').patch(stored.id, fields)! : foundStore(call, { ...fields, storeGroupId })
  const sent = carriedSettings.filter((setting) => Number.isInteger(Number(body[setting] ?? NaN)))
  const settings = Object.fromEntries(sent.map((setting) => [setting, Number(body[setting])]))
  collection('storeSettings').patch(settingsOf(call, store.id).id, settings)
  return ok(null, stored ? '修改成功' : '添加成功')
}

/** What the store information page reads and writes. */
export const storeInformationEndpoints = [
  route('post', 'sorvane/store/getCurrentStore', ['/ownStore', '/storeData', storeAdminPage], (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    // a form gets what was written, not what stands in for it
    const { bossName, bossPhone, typeId } = store
    if (String(call.body.type) === '2') return ok({ ...storeRow(call, store), bossName, bossPhone, typeId })
    const group = allStores(call, { storeGroupId: store.storeGroupId })
    const others = group.filter((other) => other !== store && reach(call, other.id))
    return ok([store, ...others].map((each) => storeRow(call, each)))
  }),
  route('post', 'sorvane/store/addStore', ['ownStore_save', storeAdminPage, groupKeepers], (call) =>
    isLeader(call, call.clerk) ? saveStore(call) : outOfReach(),
  ),
  route('post', 'sorvane/store/update', [storeEditors, 'storeData_edit', storeAdminPage], (call) => {
    const store = call.body.id ? reach(call, call.body.id) : undefined
    return store ? saveStore(call, store) : outOfReach()
  }),
  route('get', 'sorvane/store/updateOnline/:id/:isOnlineBook', storeEditors, (call) => {
    const store = reach(call, call.params.id)
    if (!store) return outOfReach()
    call.collection('stores').patch(store.id, { isOnlineBook: call.params.isOnlineBook === '1' ? '1' : '0' })
    return ok()
  }),
  route('get', 'sorvane/store/info', 'everybody', ({ store }) => ok(storeFrontOf(store))),
  route('get', 'sorvane/store/getStoreMarketActivity', '/ownStore', (call) =>
    ok(
      activitiesOf(call, call.store.id).map(({ id, shareTitle: activityName, isShow1, createTime }) => ({
        id,
        activityName,
        isShow1,
        createTime,
      })),
    ),
  ),
]

/** Of the open platform: unlike its neighbours among the marketing paths, it answers 1 for success. */
export const showActivityEndpoint = route(
  'get',
  'renren-fast/generator/activityinfo/updateIsShow1/:id/:isShow1',
  storeEditors,
  (call) => {
    if (!own(call, 'activities', call.params.id)) return refuse('该活动不存在或已删除')
    call.collection('activities').patch(call.params.id, { isShow1: call.params.isShow1 === '1' ? '1' : '0' })
    return ok()
  },
)
