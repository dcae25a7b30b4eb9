import { own } from '../../common/organisation/access'
import { ok, refuse, type Call } from '../../kernel/endpoint'
import { boardRoute } from '../menu'
import { colourUses, type ScheduleColour } from './records'

export const isColour = (text: unknown) => /^#[\da-f]{6}$/i.test(String(text))

const colourGone = refuse('该颜色不存在或已删除')

/** The colours of all stores as this one has changed them, then its own. */
function coloursOf({ collection, store }: Call<unknown>) {
  const changes = collection('colourChanges').where({ storeId: store.id })
  return [0, store.id]
    .flatMap((storeId) => collection('scheduleColours').where({ storeId }))
    .map((colour) => ({
      ...colour,
      ...changes.find(({ colourId }) => colourId === colour.id)?.change,
      useTypeName: colourUses[colour.useType],
      type: colour.storeId ? 1 : 0,
      mark: colour.useType ? `status${colour.useType}` : null,
    }))
}

function change(call: Call<{ id: number }>, fields: Partial<ScheduleColour>) {
  const { collection, store } = call
  const colour = coloursOf(call).find(({ id }) => id === Number(call.body.id))
  if (!colour) return colourGone
  if (colour.useType) delete fields.colorDesc
  const key = { storeId: store.id, colourId: colour.id }
  const changes = collection('colourChanges')
  if (colour.storeId) collection('scheduleColours').patch(colour.id, fields)
  else changes.upsert(key, { change: { ...changes.where(key)[0]?.change, ...fields } })
  return ok(null, '修改成功')
}

function faultOf({ colorDesc, color }: Partial<ScheduleColour>) {
  if (!colorDesc?.trim()) return refuse('请输入颜色名称')
  if (colorDesc.length > 20) return refuse('颜色名称最多20个字')
  return isColour(color) ? undefined : refuse('颜色格式不正确')
}

export const colourEndpoints = [
  boardRoute('getColors', (call) => ok(coloursOf(call))),
  boardRoute('getColorUseType', () => ok(colourUses.map((useTypeName, useType) => ({ useType, useTypeName })))),
  boardRoute<ScheduleColour>('addColor', ({ collection, store, body }) => {
    const fault = faultOf(body)
    const { colorDesc, color } = body
    if (fault) return fault
    collection('scheduleColours').insert({ storeId: store.id, useType: 0, colorDesc, color, status: 1 })
    return ok(null, '添加成功')
  }),
  boardRoute<ScheduleColour>(
    'updateColor',
    (call) => faultOf(call.body) ?? change(call, { colorDesc: call.body.colorDesc, color: call.body.color }),
  ),
  boardRoute<ScheduleColour>('updateColorStatus', (call) => change(call, { status: Number(call.body.status) ? 1 : 0 })),
  boardRoute<{ id: number }>('deleteColorById', (call) => {
    const colour = own(call, 'scheduleColours', call.body.id)
    if (!colour) return colourGone
    call.collection('scheduleColours').remove(colour.id)
    return ok(null, '删除成功')
  }),
]
