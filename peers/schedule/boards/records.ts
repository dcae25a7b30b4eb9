/** A note on a day of the calendar. */
interface DayPin {
  id: number
  storeId: number
  dayStr: string
  content: string
}

/** By `useType`. All but the first paint a state. */
export const colourUses = ['自定义', '未拍摄', '拍摄中', '已拍摄', '欠款', '改期']

export interface ScheduleColour {
  id: number
  /** 0: every store has it, and none can delete it. */
  storeId: number
  useType: number
  colorDesc: string
  color: string
  status: number
}

/** What one store has made of a colour that all have. */
interface ColourChange {
  id: number
  storeId: number
  colourId: number
  change: Partial<ScheduleColour>
}

/** What somebody wants to see of the board; kinds are `searchType`s. */
export interface BoardSettings {
  id: number
  storeId: number
  clerkId: number
  monthTypes: string[]
  dayTypes: string[]
  /** 1: no empty slots among the shootings. */
  nocheduleStatua: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    dayPins: DayPin
    scheduleColours: ScheduleColour
    colourChanges: ColourChange
    boardSettings: BoardSettings
  }
}
