import { signedInUser } from '@/common/session'
import { useList } from '@/core/blocks'
import { useDictionary } from '@/core/fields'
import { idFrom } from '@/core/helpers/numbers'
import type { OrderForm } from '../order-form/useOrderForm'
import {
  addShotType,
  addSource,
  deleteShotType,
  deleteSource,
  loadPackagesOf,
  loadShotTypes,
  loadSources,
} from './orderEditor.api'

/** What the editors offer beside the choices of the billing form. */
export function useEditorChoices(form: OrderForm) {
  const { storeId } = signedInUser()
  const sources = useDictionary({
    load: () => loadSources(form.customerStoreId ?? storeId),
    about: () => form.customerStoreId,
    remove: deleteSource,
    add: { prompt: '请输入客户来源', longest: 20, invalid: '请输入信息', send: (name) => addSource(storeId, name) },
  })
  const shotTypes = useDictionary({
    load: () => loadShotTypes(form.otherStoreId),
    about: () => form.otherStoreId,
    remove: deleteShotType,
    removesAtOnce: true,
    add: { prompt: '请输入拍摄类型', longest: 20, invalid: '请输入有效的拍摄类型', send: addShotType },
  })

  const kind = () => (form.page === 'editor' ? form.order.head.serviceType : undefined)
  const packages = useList(() => loadPackagesOf(kind(), form.otherStoreId), {
    about: () => [kind(), form.otherStoreId],
    when: () => form.loaded !== undefined && !form.isService && !form.locks.all,
  })

  const nameOfSource = (source: unknown) => sources.entries.find(({ id }) => String(id) === source)?.value ?? ''
  function chooseSource(id: unknown) {
    const { head, customer } = form.order
    customer.channelId = String(id ?? '')
    Object.assign(head, { sourceId: idFrom(id) || '', sourceType: nameOfSource(customer.channelId) })
  }

  /** The service wants the names beside the ids. */
  function names() {
    const { head, customer } = form.order
    return {
      sourceType: head.sourceType || (form.page === 'editor' ? nameOfSource(customer.channelId) : ''),
      shotType: shotTypes.entries.find(({ id }) => id === head.shotId)?.value,
    }
  }
  return { sources, chooseSource, shotTypes, packages, names }
}
