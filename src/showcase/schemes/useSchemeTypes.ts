import { reactive } from 'vue'
import { reloadOptions, runAction, useFormDialog, useList } from '@/core/blocks'
import { ask } from '@/core/feedback'
import { mapData, type CallResult } from '@/core/request'
import {
  deleteType,
  loadTypes,
  offeredTypes,
  saveType,
  switchType,
  type SchemeSubType,
  type SchemeType,
  type SchemeTypeForm,
  type TypeQuery,
} from './schemes.api'

export const blankEntry = (): SchemeTypeForm['list'][number] => ({ id: '', typeName: '', status: 1 })

const formOf = ({ id, typeName, status, list }: SchemeType): SchemeTypeForm => ({
  id,
  typeName,
  status,
  list: list?.length
    ? list.map((type) => ({ id: type.id, typeName: type.typeName, status: type.status }))
    : [blankEntry()],
})

/** The two levels of types that a store files its templates under. */
export function useSchemeTypes() {
  const list = useList(loadTypes, {
    defaults: (): TypeQuery => ({ typeName: '', status: '' }),
    about: ({ status }) => status,
  })
  const reload = () => Promise.all([list.reload(), reloadOptions(offeredTypes)])

  /** Whatever the list shows. */
  const read = async (row: SchemeType) =>
    mapData(
      await loadTypes({ typeName: '', status: '' }),
      (types) => types?.filter(({ id }) => id === row.id).map(formOf)[0],
    )

  const dialog = useFormDialog<SchemeTypeForm, SchemeType>({
    blank: () => ({ id: '', typeName: '', status: 1, list: [blankEntry()] }),
    fromRow: formOf,
    read,
    labels: { typeName: '一级方案类型', list: '二级方案类型' },
    check({ typeName, list: entries }) {
      if (!typeName) return '一级类型名称不能为空'
      return entries[0]?.typeName ? undefined : '二级类型名称不能为空'
    },
    save: saveType,
    list,
    saved: () => reloadOptions(offeredTypes),
  })

  /** The name goes out too: the one that it has now. */
  async function turn(type: SchemeSubType, status: number): Promise<CallResult<unknown>> {
    const all = await loadTypes({ typeName: '', status: '' })
    if (!all.ok) return all as CallResult<unknown>
    const now = all.data?.flatMap((one) => [one, ...(one.list ?? [])]).find(({ id }) => id === type.id)
    const result = await switchType(now ?? type, status)
    if (result.ok) void reload()
    return result
  }

  /** Both levels; a type takes those below it along. */
  async function remove({ id }: SchemeSubType) {
    if (!(await ask('确认删除拍摄方案模板类型及其子类型 ?', { confirm: '删除' }))) return false
    return runAction({
      send: () => deleteType(id),
      okText: '删除成功！已成功删除拍摄模板类型！！！',
      after: reload,
    })
  }

  return reactive({ list, dialog, turn, remove })
}
