import { shallowRef, watch } from 'vue'
import { useLatest, useSingleSave, type MenuEntry } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { whenOutdated, type CallResult } from '@/core/request'
import { askKindly } from '../products/picking'
import type { Selection } from '../useSelection'
import { isInFolders, type View } from '../views'
import { deleteFolder, loadFolders, moveToFolder, rootId, saveFolder, type SceneFolder } from './folders.api'

/** The round's scene folders, and the way into and out of them. */
export function useFolders(selection: Selection) {
  const { round, view, wanted, chosen, isUnsure } = selection
  const list = shallowRef<SceneFolder[]>([])

  const latest = useLatest()
  async function load() {
    const result = await latest(loadFolders(round))
    if (result?.ok) list.value = result.data ?? []
  }
  watch(wanted, (now, before) => isInFolders(now) && (now.kind === 'root' || !isInFolders(before)) && void load())
  watch(isUnsure, (unsure) => !unsure && isInFolders(wanted.value) && void load())
  whenOutdated(() => isInFolders(wanted.value) && load())

  /** Without an answer it may have been done all the same: folders and photos load again once the service is back. */
  async function isDone(sending: Promise<CallResult<unknown>>) {
    const result = await sending
    if (!result.ok && result.why === 'failed') isUnsure.value = true
    return result.ok
  }

  let outside: View = { kind: 'all' }
  /** Into the folders, up from an opened one, and out to where one came from. */
  function toggle() {
    const now = wanted.value
    if (!isInFolders(now)) outside = now.kind === 'deleted' ? { kind: 'all' } : now
    return selection.show(now.kind === 'root' ? outside : { kind: 'root' })
  }

  const adding = useSingleSave<string, unknown, SceneFolder>({
    load: () => loadFolders(round),
    idOf: ({ id }) => id,
    isSame: ({ folderName }, name) => folderName === name,
    answerOf: () => undefined,
    known: () => list.value,
  })

  /** Without `id` a new one. */
  async function save(id: number | undefined, name: string) {
    // whose answer got lost is there already, and isn't another's
    if (!adding.doubt.value && list.value.some((folder) => folder.folderName === name && folder.id !== id)) {
      toast.error('文件夹名称已存在')
      return false
    }
    const send = () => saveFolder(round, id, name)
    if (!(await isDone(id === undefined ? adding.save(name, send) : send()))) return false
    toast.success('修改文件夹成功')
    await load()
    return true
  }

  async function remove({ id }: SceneFolder) {
    if (!(await askKindly('删除文件夹将删除文件夹下面的所有图片。您确定要删除嘛?'))) return
    if (!(await isDone(deleteFolder(round, id)))) return
    toast.success('文件夹删除成功')
    await Promise.all([load(), selection.reload()])
  }

  function move(id: number) {
    const here = view.value.kind === 'folder' ? view.value.id : rootId
    return selection.change({
      photos: chosen.value,
      send: (photos) => ({ img: moveToFolder(photos, id) }),
      apply: (photo) => (id === here ? photo : undefined),
      okText: '移入成功',
    })
  }

  function menuEntries(): MenuEntry[] {
    const root = view.value.kind === 'folder' ? [{ id: rootId, folderName: '根目录下' }] : []
    const places = isInFolders(view.value) ? [...root, ...list.value] : []
    const entries = places.map(({ id, folderName }) => ({ text: folderName, run: () => move(id) }))
    return entries.length ? [{ text: '移动到', entries }] : []
  }

  const open = ({ id, folderName }: SceneFolder) => selection.show({ kind: 'folder', id, name: folderName })
  return { round, list, load, toggle, open, save, remove, menuEntries }
}

export type Folders = ReturnType<typeof useFolders>
