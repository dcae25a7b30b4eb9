import { allStores, isOperator } from '../../common/organisation/access'
import { blankStoreDetails, blankStoreRegister, type Store } from '../../common/organisation/records'
import { isRetention, settingsOf } from '../../common/organisation/storeSettings'
import { ok, refuse, type Call } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import { foundStore } from './foundStore'
import { carriedSettings } from './rows'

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
export function saveStore(call: Call, stored?: Readonly<Store>) {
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
