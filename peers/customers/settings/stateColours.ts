import type { Fields } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import type { CrmColor } from '../choices'

/** Colours that the settings also call by keys of their own: a state's letters, an intention class's ground. */
const keys: Record<string, [state: CrmColor['useType'], field: 'fontColor' | 'backdropColor']> = {
  yqdgjysdm: ['overdue', 'fontColor'],
  jrdgjysdm: ['today', 'fontColor'],
  shdhysdm: ['sentBack', 'fontColor'],
  yxdaysdm: ['A', 'backdropColor'],
  yxdbysdm: ['B', 'backdropColor'],
  yxdcysdm: ['C', 'backdropColor'],
  yxddysdm: ['D', 'backdropColor'],
  yxdeysdm: ['E', 'backdropColor'],
  yxdfysdm: ['F', 'backdropColor'],
}

const colourOf = ({ collection }: Studio, storeId: number, useType: CrmColor['useType']) =>
  collection('crmColors').where({ storeId, useType })[0]

export const stateColours = (studio: Studio, storeId: number) =>
  Object.fromEntries(
    Object.entries(keys).map(([key, [state, field]]) => [key, colourOf(studio, storeId, state)?.[field] ?? null]),
  )

export function saveStateColours(studio: Studio, storeId: number, sent: Fields) {
  for (const [key, [state, field]] of Object.entries(keys)) {
    const stored = colourOf(studio, storeId, state)
    if (!stored || typeof sent[key] !== 'string') continue
    const change = { [field]: sent[key], ...(field === 'fontColor' && { useTypeNameColor: sent[key] }) }
    studio.collection('crmColors').patch(stored.id, change)
  }
}
