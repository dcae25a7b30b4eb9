import { computed, reactive, ref } from 'vue'
import { asNow, runAction, useList } from '@/core/blocks'
import { alreadyDone } from '@/core/request'
import { deletePackageType, loadPackageTypes, savePackageTypeOrder, type PackageType } from './packageEditor.api'

const deleted = 2

/** The store's package types, for the choice in the form and the dialog that keeps them. */
export function usePackageTypes() {
  const list = useList(loadPackageTypes)
  const live = computed(() => list.rows.filter(({ isDel }) => isDel !== deleted))

  const remove = ({ id }: PackageType) =>
    runAction({ ask: '删除操作, 是否继续?', send: () => deletePackageType(id), okText: true, after: list.reload })

  const moving = ref(false)
  /** Swaps a type with its neighbour: `by` is -1 or 1. */
  async function move(place: number, by: -1 | 1) {
    const wanted = live.value[place]
    if (!wanted || !live.value[place + by] || moving.value) return
    moving.value = true
    await runAction({ send: () => asNow(list, wanted, (moved) => swap(moved, by)), after: list.reload })
    moving.value = false
  }
  /** All types go out, with their names. */
  async function swap(moved: PackageType, by: -1 | 1) {
    const neighbour = live.value[live.value.indexOf(moved) + by]
    if (!neighbour) return alreadyDone
    const ranks = new Map([
      [moved, neighbour.rank],
      [neighbour, moved.rank],
    ])
    return savePackageTypeOrder(live.value.map((type) => ({ ...type, rank: ranks.get(type) ?? type.rank })))
  }

  return reactive({
    list,
    live,
    /** Packages may still have a deleted type, but get none anew. */
    options: computed(() =>
      [...live.value, ...list.rows.filter(({ isDel }) => isDel === deleted)].map(({ id, seryType, isDel }) => ({
        value: id,
        label: seryType,
        disabled: isDel === deleted,
      })),
    ),
    remove,
    move,
  })
}

export type PackageTypes = ReturnType<typeof usePackageTypes>
