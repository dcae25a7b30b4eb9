import { boardCall } from '../boards/board.api'

/** What a colour paints: a row that somebody chooses it for, or a state. */
export const colourUses = { custom: 0, notShot: 1, beingShot: 2, shot: 3, arrears: 4, moved: 5 } as const

export interface ScheduleColour {
  id: number
  /** 0: every store has it. */
  storeId: number
  useType: number
  useTypeName: string
  colorDesc: string
  color: string
  /** 1 on. */
  status: number
  /** 1: added by the store. */
  type: number
  mark?: unknown
}

/** A new one has no `id`; 0 is one. */
export type ColourForm = Omit<ScheduleColour, 'id' | 'status'> & { id?: number }

export const loadColours = () => boardCall<ScheduleColour[] | null>('getColors')
export const loadColourUses = () =>
  boardCall<Pick<ScheduleColour, 'useType' | 'useTypeName'>[] | null>('getColorUseType')

export function saveColour({ id, storeId, colorDesc, color, useType, useTypeName, type, mark }: ColourForm) {
  const fields = { id, storeId, colorDesc, color, useType, useTypeName, type }
  const path = id === undefined ? 'addColor' : 'updateColor'
  return boardCall(path, useType === colourUses.custom ? fields : { ...fields, mark })
}

export const switchColour = (id: number, status: number) => boardCall('updateColorStatus', { id, status })
export const deleteColour = (id: number) => boardCall('deleteColorById', { id })

/** `row` holds the one field that names it; null takes the colour away. */
export const colourRow = (row: object, backColor: string | null) =>
  boardCall('updateArrangeColor', { ...row, backColor })
