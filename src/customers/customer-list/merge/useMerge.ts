import { ref, shallowRef } from 'vue'
import { runAction, takeInChanges, useLatest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { notSent, type CallResult } from '@/core/request'
import { firstStatus, type Customer } from '../../customer'
import { loadCustomer } from '../../customer.api'
import { loadCustomers } from '../customerList.api'
import { completed, latestOf, lossBy, saveMerge, together } from './merge'
import { mergeLabels } from './mergeLines'

/** Two records of one person, and what is to become of them. */
export function useMerge(ids: number[]) {
  const customers = shallowRef<Customer[]>([])
  const mainId = ref<number>()
  const result = ref<Customer>()
  const loading = ref(false)
  const isListed = (id: number | undefined) => customers.value.some(({ customerId }) => customerId === id)

  let untouched: string | undefined
  const isEdited = () => JSON.stringify(result.value) !== untouched

  function chooseMain(main: Customer) {
    mainId.value = main.customerId
    result.value = completed(main, customers.value)
    untouched = JSON.stringify(result.value)
  }

  async function load(wanted: number[]) {
    loading.value = true
    const replies = await Promise.all(wanted.map((id) => loadCustomer(id)))
    loading.value = false
    const found = replies.flatMap((reply) => (reply.ok && !isListed(reply.data.customerId) ? [reply.data] : []))
    if (!found.length) return
    customers.value = [...customers.value, ...found]
    chooseMain(latestOf(customers.value))
  }
  void load(ids)

  const latest = useLatest()
  async function suggest(keyWords: string) {
    const found = await latest(
      loadCustomers({ pageNumber: 1, pageSize: 15, keyWords, firstStatusCode: firstStatus.all }),
    )
    return found && ((found.ok && found.data?.content) || []).filter(({ name }) => name)
  }

  const add = (customerId: number) => (isListed(customerId) ? toast.warning('该客资已存在') : load([customerId]))

  /** Nothing of a record that was taken out stays in the result. */
  function remove(customer: Customer) {
    if (customers.value.length <= 1) return void toast.warning('最少保留两条客资')
    customers.value = customers.value.filter((other) => other !== customer)
    chooseMain(customers.value.find(({ customerId }) => customerId === mainId.value) ?? latestOf(customers.value))
  }

  function obstacle() {
    if (!isListed(mainId.value)) return '请选择主客资'
    if (customers.value.length < 2) return '单条客资未合并成功'
    if (customers.value.length > 2) return '客资合并最多合并两条客资'
    // what waits there would be decided for a record that is gone
    if (customers.value.some(({ firstStatusCode }) => firstStatusCode === firstStatus.audit))
      return '客资正在审核，请先处理审核再合并'
    return lossBy(
      customers.value.find(({ customerId }) => customerId === mainId.value)!,
      result.value!,
    )
  }

  /** The result as it would be of the records as they are by now. */
  async function readAgain(): Promise<CallResult<Customer>> {
    const replies = await Promise.all(customers.value.map(({ customerId }) => loadCustomer(customerId)))
    const missing = replies.find(({ ok }) => !ok)
    if (missing) return missing
    customers.value = replies.flatMap((reply) => (reply.ok ? [reply.data] : []))
    const main = customers.value.find(({ customerId }) => customerId === mainId.value)!
    return { ok: true, data: completed(main, customers.value), msg: '' }
  }

  async function send() {
    const was = JSON.parse(untouched!) as Customer
    const taken = await takeInChanges({
      was,
      mine: copyOf(result.value!),
      read: readAgain,
      labels: mergeLabels,
      together,
    })
    if (!taken) return notSent
    result.value = taken.mine
    untouched = JSON.stringify(taken.was)
    const news = obstacle()
    if (news) {
      toast.warning(news)
      return notSent
    }
    const others = customers.value.map(({ customerId }) => customerId).filter((id) => id !== mainId.value)
    return saveMerge(mainId.value!, others, taken.mine)
  }
  const save = () => runAction({ check: obstacle, send, okText: true })

  return { customers, mainId, result, loading, isEdited, chooseMain, suggest, add, remove, save }
}
