import { computed, reactive, toRef } from 'vue'
import { useAnswer, useList } from '@/core/blocks'
import { loadEntryTree, type EntryNode } from '../menuEntry'

export function useMenuEntries() {
  const tree = useList(loadEntryTree)
  /** Ids of the entries whose children are shown. */
  const unfolded = reactive(new Set<number>())
  const toggle = ({ id }: EntryNode) => unfolded.delete(id) || unfolded.add(id)

  const rowsOf = (entry: EntryNode): EntryNode[] => [
    entry,
    ...((unfolded.has(entry.id) && entry.children) || []).flatMap(rowsOf),
  ]
  // the tree has too many entries for a table that draws them all, so the grid gets those that are unfolded
  const list = reactive({
    rows: computed(() => [...tree.rows].sort((one, other) => one.type - other.type).flatMap(rowsOf)),
    loading: toRef(tree, 'loading'),
    failed: toRef(tree, 'failed'),
    reload: tree.reload,
  })

  /** Unfolds an entry and all above it; false where it isn't among these. */
  function unfoldTo(id: number, entries = tree.rows): boolean {
    const onWay = entries.find((entry) => entry.id === id || unfoldTo(id, entry.children ?? []))
    if (onWay) unfolded.add(onWay.id)
    return !!onWay
  }

  const openEntry = useAnswer(() => import('./EntryDialog.vue'))
  async function edit(entry?: EntryNode) {
    const saved = await openEntry({ entryId: entry?.id })
    if (!saved) return
    await tree.reload()
    unfoldTo(saved.parentId)
  }

  return { list, unfolded, toggle, edit }
}
