import { computed, reactive, shallowRef, toRefs } from 'vue'
import { useRouter } from 'vue-router'
import { useContent } from '@/common/content'
import { storeWords } from '@/common/stores'
import { exportList, runDelete, usePagedList } from '@/core/blocks'
import { ruledBy, type RowAction } from '@/core/grid'
import { required } from '@/core/helpers/texts'
import { page, useStoreActions } from './storeActions'
import {
  blankStore,
  dateKinds,
  deleteStore,
  exportStores,
  loadStore,
  loadStores,
  saveStore,
  type FranchiseStore,
  type StoreForm,
  type StoreQuery,
} from './stores.api'

export function useFranchiseStores() {
  const list = usePagedList({
    load: loadStores<StoreQuery>,
    defaults: (): StoreQuery => ({ storeName: '', timeType: dateKinds.codes.founded, beginTime: '', endTime: '' }),
  })

  /** The edited store as the service has it by now. */
  const stored = shallowRef<StoreForm>()
  async function load({ id }: FranchiseStore) {
    const store = await loadStore(id)
    if (store.ok) stored.value = store.data
    return store
  }
  /** Of a store whose manager the service doesn't tell, nobody has to type the name anew. */
  const needsManager = computed(() => !stored.value || Boolean(stored.value.manageName))

  let isSaved = false
  const content = useContent<FranchiseStore, StoreForm>({
    what: '门店',
    list,
    form: {
      blank: blankStore,
      load,
      rules: {
        ProvincesValue: required('请选择活动区域', 'change'),
        address: required('请输入详细地址'),
        storeName: required('请输入门店名称'),
        qrUrl: required('请选择图片', 'change'),
      },
      ...storeWords,
      save: (form) => saveStore(form, form.storeName === stored.value?.storeName),
      okText: () => undefined, // the service's own words
      saved: () => (isSaved = true),
    },
  })

  /** What was typed for a new store and not saved is there again, but for its point on the map. */
  const { add } = content.dialog
  content.dialog.add = () => {
    const { isNew, form } = content.dialog
    const kept = isNew && !isSaved ? { ...form, longitude: '', latitude: '' } : {}
    isSaved = false
    stored.value = undefined
    return add(kept)
  }

  const router = useRouter()
  const look: RowAction<FranchiseStore> = {
    text: '查看',
    ...ruledBy(page, 'show'),
    run: ({ id }) => router.push({ path: '/ownStore', query: { id } }),
  }
  const remove: RowAction<FranchiseStore> = {
    text: '删除',
    ...ruledBy(page, 'delete'),
    isDanger: true,
    run: (store) =>
      runDelete({
        ask: `确定删除“${store.store_name}”吗？它的员工将不能再登录。`,
        send: () => deleteStore(store),
        okText: true,
        after: list.reload,
      }),
  }
  const { daily, seldom } = useStoreActions(list.reload)
  const rowActions = [look, ...daily, remove, ...content.rowActions, ...seldom]

  const exportFound = () =>
    exportList({ kind: 'address', list, send: (query, page) => exportStores({ ...query, ...page }) })

  return { list, stores: reactive({ ...toRefs(content), rowActions }), needsManager, exportFound }
}
