import { own } from '../../common/organisation/access'
import { momentOf } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, flagOf, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import { blankCoupon, type Coupon } from './records'

const couponsPage = '/storeCoupons'
const gone = refuse('该优惠券不存在或已删除')

const couponRow = ({ collection }: Pick<Call, 'collection'>, coupon: Readonly<Coupon>) => ({
  id: coupon.id,
  coupon_name: coupon.couponName,
  coupon_way: coupon.couponWay,
  coupon_threshold: coupon.couponThreshold,
  coupon_money: coupon.couponMoney,
  use_start_time: coupon.useStartTime,
  use_end_time: coupon.useEndTime,
  create_time: coupon.createTime,
  is_get: coupon.isGet,
  seryId: coupon.seryId.join(),
  seryName: coupon.seryId.flatMap((id) => collection('packages').find(id)?.seryName ?? []).join('，'),
})

export const couponEndpoints = [
  route('post', 'sorvaneStore/coupon/list', couponsPage, (call) => {
    const { collection, store, body } = call
    const coupons = collection('coupons').where({ storeId: store.id }).toReversed()
    const found = filterRows(coupons, body, {
      couponName: true,
      isGet: true,
      couponId: ({ id }, wanted: unknown) => id === Number(wanted),
    })
    const rows = found.map((coupon) => couponRow(call, coupon))
    const pageable = { pageNumber: (Number(body.pageNumber) || 1) - 1, pageSize: Number(body.pageSize) || 10 }
    return ok({ ...pageOf(rows, body), pageable })
  }),
  route('post', 'sorvaneStore/coupon/create', couponsPage, (call) => {
    const { collection, store, body } = call
    const { couponId, ...form } = saveForm(body, { ...blankCoupon, couponId: '' as unknown })
    const start = momentOf(form.useStartTime)
    const end = momentOf(form.useEndTime)
    if (!form.couponName || !start || !end) return refuse('请填写完整的优惠券')
    const amounts = [form.couponThreshold, form.couponMoney]
    if (![1, 2].includes(form.couponWay) || !amounts.every((amount) => Number(amount) >= 0))
      return refuse('优惠金额不正确')
    if (form.couponWay === 2 && !(form.couponMoney > 0 && form.couponMoney < 10)) return refuse('折扣比例不正确')
    const seryId = form.seryId.map(Number).filter((id) => own(call, 'packages', id))
    const fields = { ...form, useStartTime: start, useEndTime: end, seryId }
    if (!couponId) collection('coupons').insert({ ...fields, storeId: store.id, createTime: momentText() })
    else if (own(call, 'coupons', couponId)) collection('coupons').patch(couponId, fields)
    else return gone
    return ok()
  }),
  route('put', 'sorvaneStore/coupon/update/:id/:isGet', couponsPage, (call) => {
    const coupon = own(call, 'coupons', call.params.id)
    if (!coupon) return gone
    call.collection('coupons').patch(coupon.id, { isGet: flagOf(call.params.isGet) })
    return ok()
  }),
  route('delete', 'sorvaneStore/coupon/del/:id', couponsPage, (call) => {
    if (!own(call, 'coupons', call.params.id)) return gone
    call.collection('coupons').remove(call.params.id)
    return ok()
  }),
]

/** The packages that a coupon can be for. */
export const couponPackages = route('get', 'product/sery/findByStoreId', couponsPage, ({ collection, store }) =>
  ok(
    collection('packages')
      .where({ storeId: store.id })
      .map(({ id, seryName }) => ({ id, seryName })),
  ),
)
