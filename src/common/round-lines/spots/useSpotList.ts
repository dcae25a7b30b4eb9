import { runAction, useFormDialog, useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { useDictionary, type DictionaryEntry } from '@/core/fields'
import { idFrom } from '@/core/helpers/numbers'
import { required } from '@/core/helpers/texts'
import { mapData, notSent, type Api, type CallResult } from '@/core/request'
import { spotCalls, type Spot, type SpotForm, type SpotQuery } from './spots.api'

export interface ListedSpot extends Spot {
  /** The spot can still be added to the package. */
  isInSery: boolean
}

/** The store's spots and their categories; `taken` gives the spots that a package has already. */
export function useSpotList(service: Api, taken: () => { scenicId?: number }[]) {
  const { loadSpots, saveSpot, deleteSpot, loadCategories, addCategory, deleteCategory } = spotCalls(service)

  const list = useList(
    async (query: SpotQuery) => {
      const isTaken = ({ id }: Spot) => taken().some(({ scenicId }) => scenicId === id)
      return mapData(await loadSpots(query), (spots) => spots?.map((spot) => ({ ...spot, isInSery: !isTaken(spot) })))
    },
    { defaults: (): SpotQuery => ({ scenicName: '', scenicTypeId: '' }) },
  )

  /** Its spots would belong to none. */
  async function deleteEmpty(id: DictionaryEntry['id']): Promise<CallResult<unknown>> {
    const inside = await loadSpots({ scenicName: '', scenicTypeId: idFrom(id) })
    if (!inside.ok) return inside
    if (!inside.data?.length) return deleteCategory(id)
    toast.warning(`该分类下还有 ${inside.data.length} 个景点，不能删除`)
    return notSent
  }

  const categories = useDictionary({
    load: loadCategories,
    remove: deleteEmpty,
    removesAtOnce: true,
    add: { prompt: '请输入景点分类', longest: 20, invalid: '请输入有效的景点分类', send: addCategory },
  })

  const dialog = useFormDialog<SpotForm, Spot>({
    blank: () => ({ scenicName: '', scenicTypeId: '', scenicType: '', level: '' }),
    fromRow: ({ id, scenicName, scenicTypeId, scenicType, level, type }) => ({
      id,
      scenicName,
      scenicTypeId,
      scenicType,
      level,
      type,
    }),
    rules: {
      scenicName: required('请输入名称'),
      scenicTypeId: required('请选择景点分类', ['blur', 'change']),
      level: required('请输入级别'),
    },
    save(form) {
      const category = categories.entries.find(({ id }) => id === form.scenicTypeId)
      return saveSpot({ ...form, scenicType: category?.value ?? form.scenicType })
    },
    list,
  })

  const remove = ({ id }: Spot) => runAction({ send: () => deleteSpot(id), okText: true, after: list.reload })

  /** Marks a spot as taken and returns it so. */
  function take(spot: ListedSpot): ListedSpot {
    const taken = { ...spot, isInSery: false }
    list.rows = list.rows.map((row) => (row.id === spot.id ? taken : row))
    return taken
  }

  return { list, categories, dialog, remove, take }
}
