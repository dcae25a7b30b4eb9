import type { Area } from '../../common/area'
import { own } from '../../common/organisation/access'
import { operatorStoreId } from '../../common/organisation/records'
import { shareWithKinds } from '../../common/sharing'
import { ok, okWith, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { MusicEntry } from './records'
import { seedMusic } from './seed'
import { categoryName, copyInto, isTaken, takeFromLibrary } from './take'

const page = '/musicSet'
const gone = refuse('该音乐不存在或已删除')

type Asking = Pick<Call, 'collection' | 'store'>
const musicOf = ({ collection }: Asking, storeId: number) => collection('music').where({ storeId }).toReversed()

function rowOf(call: Asking, entry: Readonly<MusicEntry>) {
  const originStoreName = call.collection('stores').find(entry.originStoreId)?.name ?? ''
  return {
    ...entry,
    dictValue: categoryName(call, entry.type),
    originStoreName,
    isUse: Number(isTaken(call, call.store.id, entry)),
  }
}

/** Reading and deleting categories succeed with a code of their own. */
const categoryAnswer = (data: unknown, msg = '') => okWith(data, { code: 1, msg })

const blankMusic = { bgmName: '', bgmUrl: '', type: '' as number | '', status: 1 }

const endpoints = [
  route('post', 'bgm/bgmList', page, (call) => {
    const isLibrary = Number(call.body.isKu) === 1
    const entries = musicOf(call, isLibrary ? operatorStoreId : call.store.id)
    const offered = isLibrary ? entries.filter(({ status }) => status === 1) : entries
    const found = filterRows(offered, call.body, { bgmName: true, type: true, isLibrary: true })
    const { list, total } = pageOf(
      found.map((entry) => rowOf(call, entry)),
      call.body,
      'list',
    )
    return okWith(null, { bgmList: { list, totalCount: total } })
  }),
  route('get', 'bgm/getData', page, ({ collection, store, query }) => {
    const isLibrary = Number(query.storeId) === operatorStoreId
    return categoryAnswer(collection('musicCategories').where({ storeId: isLibrary ? operatorStoreId : store.id }))
  }),
  route<{ value?: string }>('post', 'bgm/addDict', page, ({ collection, store, body }) => {
    const category = { storeId: store.id, value: body.value?.trim() ?? '' }
    if (!category.value || category.value.length > 20) return refuse('请输入有效的音乐分类')
    if (collection('musicCategories').where(category).length) return refuse(`“${category.value}”已存在`)
    collection('musicCategories').insert(category)
    return ok()
  }),
  route('get', 'bgm/deleteData', page, (call) => {
    const category = own(call, 'musicCategories', call.query.id)
    if (!category) return refuse('该分类不存在或已删除')
    const isUsed = call.collection('music').where({ type: category.id }).length > 0
    if (isUsed) return refuse(`“${category.value}”下还有音乐，不能删除`)
    call.collection('musicCategories').remove(category.id)
    return categoryAnswer(null, '删除成功')
  }),
  route('post', 'bgm/createBgm', page, (call) => {
    const { collection, store, body } = call
    const form = saveForm(body, blankMusic)
    const type = own(call, 'musicCategories', form.type)?.id
    if (!form.bgmName || !form.bgmUrl || !type) return refuse('请补全音乐信息')
    const entry = { ...form, type, status: Number(form.status) }
    if (body.id) {
      const known = own(call, 'music', body.id)
      if (!known) return gone
      collection('music').patch(known.id, entry)
      return ok()
    }
    const source = { isLibrary: 0, libraryId: 0, originStoreId: store.id }
    collection('music').insert({ ...entry, ...source, storeId: store.id, createTime: momentText() })
    return ok()
  }),
  /** The other state than it has. */
  route('get', 'bgm/updateBgmStatus', page, (call) => {
    const entry = own(call, 'music', call.query.id)
    if (!entry) return gone
    call.collection('music').patch(entry.id, { status: 1 - entry.status })
    return ok()
  }),
  route('get', 'bgm/delete/:id', page, (call) => {
    const entry = own(call, 'music', call.params.id)
    if (!entry) return gone
    call.collection('music').remove(entry.id)
    return ok()
  }),
  route('post', 'bgm/createBgmBySample', page, (call) => {
    const entry = call.collection('music').find(call.body.id)
    if (entry?.storeId !== operatorStoreId || entry.status !== 1) return refuse('音乐库里已没有这首音乐')
    if (isTaken(call, call.store.id, entry)) return refuse('这首音乐已经添加过了')
    takeFromLibrary(call, call.store.id, entry)
    return ok()
  }),
  route<{ ids?: number[]; storeTypes?: number[] }>('post', 'bgm/shareBgm', page, (call) => {
    const shared = (call.body.ids ?? []).flatMap((id) => own(call, 'music', id) ?? [])
    const result = shareWithKinds(call, call.body.storeTypes, shared, (entry, target) => {
      const isThere = musicOf(call, target.id).some(({ bgmUrl }) => bgmUrl === entry.bgmUrl)
      if (isThere) return `“${entry.bgmName}”已存在`
      copyInto(call, target.id, entry)
    })
    return ok(result)
  }),

  /** For the editors of activities: what is shown, by category. */
  route('get', 'bgm/getBgm', 'everybody', (call) => {
    const shown = musicOf(call, call.store.id).filter(({ status }) => status === 1)
    const categories = call.collection('musicCategories').where({ storeId: call.store.id })
    const groups = categories.map(({ id, value }) => ({
      id,
      dict: value,
      bgmList: shown.filter(({ type }) => type === id).map(({ bgmName, bgmUrl }) => ({ bgmName, bgmUrl })),
    }))
    return ok(groups.filter(({ bgmList }) => bgmList.length))
  }),
]

export const music: Area = {
  name: 'music',
  seeds: { music: seedMusic },
  menu: [{ directory: '素材', name: '音乐管理', url: page, roles: ['前台', '门市', '网销'] }],
  endpoints: { marketing: endpoints },
}
