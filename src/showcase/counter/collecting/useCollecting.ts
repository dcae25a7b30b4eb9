import { computed, reactive, ref, shallowRef } from 'vue'
import { signedInUser } from '@/common/session'
import { runAction } from '@/core/blocks'
import { loadCollectClasses, type CollectClass } from '../../collect-classes/collectClasses.api'
import { collect, loadCollected, takeOut, type Collected } from './collecting.api'

const withoutClass = { id: 0, classifyName: '我喜欢的' }

/** What customers have collected at this store's counter, in the manager's classes. */
export function useCollecting() {
  const { storeId } = signedInUser()
  const list = shallowRef<Collected[]>([])
  const ownClasses = shallowRef<CollectClass[]>([])
  const canDelete = ref(false)

  /** Both stay as they were where a service is away. */
  async function refresh() {
    const [collected, classes] = await Promise.all([
      loadCollected(),
      loadCollectClasses(storeId, { classifyName: '', status: 1 }, { quiet: true }),
    ])
    if (collected.ok) {
      list.value = collected.data.list
      canDelete.value = Number(collected.data.canDelete) === 1
    }
    if (classes.ok) ownClasses.value = classes.data ?? []
  }
  void refresh()

  const find = (caseId: number, classifyId: number) =>
    list.value.find((one) => one.caseInfo.id === caseId && one.classifyId === classifyId)
  const remove = ({ id }: Collected) => runAction({ send: () => takeOut(id), okText: '已取消收藏', after: refresh })

  return reactive({
    list,
    canDelete,
    /** Where a case can go. A store without classes has one place for all. */
    classes: computed(() => (ownClasses.value.length ? ownClasses.value : [withoutClass])),
    /** The classes in which something stands. */
    groups: computed(() =>
      [...ownClasses.value, withoutClass]
        .map(({ id, classifyName }) => ({
          id,
          name: classifyName,
          collected: list.value.filter(({ classifyId }) => classifyId === id),
        }))
        .filter(({ collected }) => collected.length),
    ),
    refresh,
    isCollected: (caseId: number, classifyId?: number) =>
      classifyId === undefined
        ? list.value.some(({ caseInfo }) => caseInfo.id === caseId)
        : find(caseId, classifyId) !== undefined,
    remove,
    /** Puts a case into a class; one that is there comes out, if the user may do so. */
    async toggle(caseId: number, classifyId: number) {
      const found = find(caseId, classifyId)
      if (found) return remove(found)
      // also where its answer got lost: it may be there
      return runAction({ send: () => collect(caseId, classifyId).finally(refresh), okText: '已收藏' })
    },
  })
}
export type Collecting = ReturnType<typeof useCollecting>
