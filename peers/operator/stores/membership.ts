import { storeAdminPage } from '../../common/callers'
import { momentOf } from '../../kernel/days'
import { ok, refuse, route } from '../../kernel/endpoint'
import { saveForm } from '../../kernel/lists'
import { managerOf } from '../../university/memberships/endpoints'
import { blankMembership } from '../../university/memberships/records'
import { franchiseStoreOf } from './franchiseStores'

const gone = () => refuse('该门店不存在或已删除')

/** The operator sets a store's membership of the university; one that has none yet is in its manager's name. */
export const membershipEndpoints = [
  route('get', 'university/userVip/findByStoreId/:storeId', storeAdminPage, (call) => {
    const store = franchiseStoreOf(call, call.params.storeId)
    if (!store) return gone()
    const [membership] = call.collection('memberships').where({ storeId: store.id })
    const manager = managerOf(call, store.id)
    return ok(membership ?? { storeId: store.id, userName: manager?.name, userVipAccount: manager?.account })
  }),
  route('post', 'university/userVip/saveOrEdit', storeAdminPage, (call) => {
    const store = franchiseStoreOf(call, call.body.storeId)
    if (!store) return gone()
    const form = saveForm(call.body, blankMembership)
    const vipBeginTime = momentOf(form.vipBeginTime)
    const vipEndTime = momentOf(form.vipEndTime)
    if (![2, 3].includes(Number(call.body.vipInfoId))) return refuse('VIP等级不能为空！')
    if (!vipBeginTime || vipBeginTime >= vipEndTime) return refuse('开始日期必须小于结束日期！')
    call.collection('memberships').upsert({ storeId: store.id }, { ...form, vipBeginTime, vipEndTime })
    return ok(null, '设置成功')
  }),
]
