import { computed, reactive, ref } from 'vue'
import { runAction, useList } from '@/core/blocks'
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
    const moved = live.value[place]
    const neighbour = live.value[place + by]
    if (!moved || !neighbour || moving.value) return
    moving.value = true
    const ranks = new Map([
      [moved, neighbour.rank],
      [neighbour, moved.rank],
    ])
    const reordered = live.value.map((type) => ({ ...type, rank: ranks.get(type) ?? type.rank }))
    await runAction({ send: () => savePackageTypeOrder(reordered), after: list.reload })
    moving.value = false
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
