import type { Customer } from '../../common/customers/customer'
import { own } from '../../common/organisation/access'
import { refuse, route, type Answer, type Call } from '../../kernel/endpoint'
import { calledOf } from '../remind'
import { withStatus } from '../withStatus'

export type Kept = Readonly<Customer>

/** An action on the customers of `customerIdList`, which must all be the store's. */
export const onTicked = <Body>(path: string, needs: string, act: (call: Call<Body>, customers: Kept[]) => Answer) =>
  route<Body & { customerIdList?: number[] }>('post', path, needs, (call) => {
    const found = [...new Set(call.body.customerIdList)].map((id) => own(call, 'customers', id))
    const customers = found.filter((customer) => customer !== undefined).map((customer) => withStatus(call, customer))
    if (!found.length) return refuse('请选择客资')
    return customers.length < found.length ? refuse('所选客资已被删除或不属于本店，请重新查询') : act(call, customers)
  })

/** All or none: the refusal for the first customer against whom something speaks. */
export function objection(customers: Kept[], against: (customer: Kept) => string | false | undefined) {
  const first = customers.find(against)
  return first && refuse(`客资${calledOf(first)}${against(first)}`)
}

export const whileAudited = ({ firstStatusCode }: Kept) => firstStatusCode === 'AUDIT' && '正在审核，请先处理审核'
export const inHighSeas = ({ seasTime }: Kept) => seasTime !== '' && '已在公海'
