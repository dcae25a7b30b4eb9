import { useContent } from '@/common/content'
import { asNow, useList, usePagedList } from '@/core/blocks'
import { useDictionary } from '@/core/fields'
import { idFrom } from '@/core/helpers/numbers'
import { required } from '@/core/helpers/texts'
import { alreadyDone, mapData, type CallResult } from '@/core/request'
import {
  addCategory,
  deleteCategory,
  deleteMusic,
  loadCategories,
  loadMusic,
  saveMusic,
  turnMusic,
  type Music,
  type MusicForm,
  type MusicQuery,
} from './music.api'

/** The store's own music, and the categories that it files it under. */
export function useMusic() {
  const list = usePagedList({
    load: loadMusic,
    defaults: (): MusicQuery => ({ bgmName: '', type: '', isLibrary: '' }),
  })
  const categories = useList(() => loadCategories('all'))

  async function change(sent: Promise<CallResult<unknown>>, okText?: string) {
    const result = await sent
    if (!result.ok) return result
    void categories.reload()
    return okText ? { ...result, msg: okText } : result
  }
  /** Activities offer music by its category. */
  const lossWith = async (id: number | string) =>
    mapData(
      await loadMusic({ bgmName: '', type: idFrom(id), isLibrary: '', pageNumber: 1, pageSize: 10 }),
      ({ totalElements: count }) => (count ? `该类型下还有 ${count} 首音乐，营销活动按类型选用它们。` : undefined),
    )
  const types = useDictionary({
    load: () => loadCategories('offered'),
    loss: lossWith,
    remove: (id) => change(deleteCategory(id)),
    removesAtOnce: true,
    add: {
      prompt: '请输入音乐分类',
      longest: 20,
      invalid: '请输入有效的音乐分类',
      send: (value) => change(addCategory(value), '添加成功'),
    },
  })

  const music = useContent<Music, MusicForm>({
    what: '音乐',
    titles: { add: '添加音乐', edit: '编辑' },
    list,
    form: {
      blank: () => ({ id: '', type: '', bgmName: '', bgmUrl: '', status: 1 }),
      fromRow: ({ id, type, bgmName, bgmUrl, status }) => ({ id, type, bgmName, bgmUrl, status: Number(status) }),
      rules: {
        type: required('请选择音乐类型', 'change'),
        bgmName: required('请输入音乐名称'),
        status: required('请选择是否启用', 'change'),
        bgmUrl: required('请点击上传MP3格式音乐', 'change'),
      },
      labels: { type: '音乐分类', bgmName: '音乐名称', status: '是否展示' },
      okText: (row) => (row ? '修改成功' : '添加成功'),
      save: saveMusic,
    },
    remove: { ask: '确定要删除吗?', send: ({ id }) => deleteMusic(id), okText: '删除成功' },
  })

  /** The call turns the switch over, however it stands: a colleague may have done it. */
  const turn = (music: Music, wanted: number) =>
    asNow(list, music, ({ id, status }) => (Number(status) === wanted ? Promise.resolve(alreadyDone) : turnMusic(id)))

  return { list, categories, types, music, turn }
}
