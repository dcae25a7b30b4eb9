import { computed, onActivated, ref, shallowRef, toRaw } from 'vue'
import { useRoute } from 'vue-router'
import { runAction, useLatest, usePagedList } from '@/core/blocks'
import { mapData } from '@/core/request'
import { signedInUser } from '@/core/session'
import { localStore } from '@/core/storage'
import type { PackageKind } from '../package'
import {
  deletePackage,
  loadPackages,
  loadPackageTree,
  movePackage,
  offShelf,
  saveStates,
  type ListedPackage,
  type PackageNode,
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

interface KeptSearch extends PackageQuery {
  pageNumber: number
  pageSize: number
}
/** The last search comes back with the page, but not in another store: its package types and sources are elsewhere. */
function keptSearch() {
  const storeId = localStore.get('TaoXiSearchStore_vrk')
  const isElsewhere = storeId !== undefined && storeId !== signedInUser().storeId
  return isElsewhere ? undefined : (localStore.get('TaoXiSearchData_vrk') as KeptSearch | undefined)
}
function keepSearch(search: object) {
  localStore.set('TaoXiSearchData_vrk', search)
  localStore.set('TaoXiSearchStore_vrk', signedInUser().storeId)
}

/** A package type without packages ends the tree. */
const withoutEmptyLevels = (nodes: PackageNode[]): PackageNode[] =>
  nodes.map(({ children, ...node }) => (children?.length ? { ...node, children: withoutEmptyLevels(children) } : node))

export function usePackageList() {
  const route = useRoute()

  /** How many packages of each kind the search finds, in the order of the kinds. */
  const kindCounts = ref([0, 0, 0])
  const latest = useLatest()
  async function load(search: PackageQuery) {
    keepSearch(search)
    const reply = loadPackages(search)
    const newest = await latest(reply)
    if (newest?.ok) kindCounts.value = newest.data.seryCount
    return mapData(await reply, ({ pages }) => pages)
  }

  const list = usePagedList<ListedPackage, PackageQuery>({
    load: load,
    defaults: blankSearch,
    searchKeepsPage: true,
    sizeKeepsPage: true,
    resetKeepsSize: false,
  })
  const { query } = list

  const packageTree = shallowRef<PackageNode[]>([])
  async function loadTree() {
    const result = await loadPackageTree()
    if (result.ok) packageTree.value = withoutEmptyLevels(result.data)
  }

  function open() {
    query.storeId = String(route.query.id ?? '')
    const { pageNumber = 1, pageSize = 10, ...kept } = keptSearch() ?? {}
    Object.assign(query, kept)
    Object.assign(list, { page: pageNumber, size: pageSize })
    void list.reload()
    void loadTree()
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

  /** The header's choice of stores that packages come from. */
  function filterBySource({ values }: { values: number[] }) {
    query.sourceStoreIds = values.length ? values : undefined
    return list.reload()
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
      send: () => saveStates('shelf', { ...row, status }),
      after: list.reload,
    })
  const setStoreFront = (row: ListedPackage, isOnlineBook: ListedPackage['isOnlineBook']) =>
    runAction({
      ask: isOnlineBook ? undefined : '此操作将不在Sorvane门店展示, 是否继续?',
      declinedText: '已取消',
      send: () => saveStates('storeFront', { ...row, isOnlineBook }),
      after: list.reload,
    })

  const remove = ({ seryId }: ListedPackage) =>
    runAction({
      ask: '此操作将永久删除该文件, 是否继续?',
      declinedText: '已取消删除',
      send: () => deletePackage(seryId),
      okText: true,
      after: list.reload,
    })

  return {
    list,
    kindCounts,
    packageTree,
    /** Stores that the header's filter starts with; the grid keeps the choice from then on. */
    sourceStoreIds: () => toRaw(query).sourceStoreIds ?? [],
    canMove,
    chooseKind,
    filterBySource,
    move,
    setShelfState,
    setStoreFront,
    remove,
  }
}
