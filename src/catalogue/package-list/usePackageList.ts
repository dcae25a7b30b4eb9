import { computed, onActivated } from 'vue'
import { useRoute } from 'vue-router'
import type { PackageKind } from '@/common/packageKinds'
import { loadWholePackageTree, withoutEmptyLevels } from '@/common/packageTree'
import { signedInUser } from '@/common/session'
import { asNow, runAction, runDelete, useList, usePagedList, type PageRequest } from '@/core/blocks'
import { localValue } from '@/core/storage'
import {
  deletePackage,
  loadPackages,
  movePackage,
  offShelf,
  saveStates,
  type ListedPackage,
  type PackageQuery,
} from './packageList.api'

const blankSearch = (): PackageQuery => ({
  status: '0',
  seryIds: [],
  seryName: '',
  minprice: '',
  maxprice: '',
  storeId: '',
  seryLabelId: '',
  parentTypeCodes: [],
})

/** The last search for packages, whoever made it, and the store in which it was made. */
const lastSearch = localValue<PackageQuery & PageRequest>('TaoXiSearchData_vrk')
const lastSearchStore = localValue<number>('TaoXiSearchStore_vrk')

/** The last search comes back with the page, but not in another store: its package types and sources are elsewhere. */
function keptSearch() {
  const storeId = lastSearchStore.get()
  return storeId === undefined || storeId === signedInUser().storeId ? lastSearch.get() : undefined
}

export function usePackageList() {
  const route = useRoute()

  const list = usePagedList({
    load(search) {
      lastSearch.set(search)
      lastSearchStore.set(signedInUser().storeId)
      return loadPackages(search)
    },
    defaults: blankSearch,
  })
  const { query } = list

  const tree = useList(loadWholePackageTree)

  function open() {
    query.storeId = String(route.query.id ?? '')
    const { pageNumber = 1, pageSize = 10, ...kept } = keptSearch() ?? {}
    Object.assign(query, kept)
    Object.assign(list, { page: pageNumber, size: pageSize })
    void list.reload()
    void tree.reload()
  }
  open()
  let isShown = false
  onActivated(() => {
    if (isShown && route.meta.startsAfresh) open()
    isShown = true
  })

  function chooseKind(kind: PackageKind) {
    query.seryLabelId = kind
    return list.changePage(1)
  }

  /** Packages are moved in the list of all of them, not in what a search found. */
  const canMove = computed(
    () =>
      query.status === '0' &&
      ![query.seryName, query.seryIds, query.minprice, query.maxprice, query.parentTypeCodes].some(
        ({ length }) => length,
      ),
  )
  const move = ({ seryId }: ListedPackage, to: 'down' | 'up') =>
    runAction({ send: () => movePackage(seryId, to), after: list.reload })

  const setShelfState = (row: ListedPackage, status: ListedPackage['status']) =>
    runAction({
      ask: status === offShelf ? '此操作将下架该套系, 是否继续?' : undefined,
      declinedText: '已取消',
      send: () => asNow(list, row, (now) => saveStates('shelf', { ...now, status })),
      after: list.reload,
    })
  const setStoreFront = (row: ListedPackage, isOnlineBook: ListedPackage['isOnlineBook']) =>
    runAction({
      ask: isOnlineBook ? undefined : '此操作将不在Sorvane门店展示, 是否继续?',
      declinedText: '已取消',
      send: () => asNow(list, row, (now) => saveStates('storeFront', { ...now, isOnlineBook })),
      after: list.reload,
    })

  const remove = ({ seryId }: ListedPackage) =>
    runDelete({
      ask: '此操作将永久删除该文件, 是否继续?',
      send: () => deletePackage(seryId),
      okText: true,
      after: list.reload,
    })

  return {
    list,
    packageTree: computed(() => withoutEmptyLevels(tree.rows)),
    canMove,
    chooseKind,
    move,
    setShelfState,
    setStoreFront,
    remove,
  }
}
