import type { BookingFlag } from './board.api'

/** The appointments by which a state is split in two. */
const visits = {
  selection: { name: '选片', flag: 'isArrangeSelectDate' },
  fineLook: { name: '精修看版', flag: 'isArrangeLookRefinerDate' },
  designLook: { name: '设计看版', flag: 'isArrangeLookDesignerDate' },
} as const satisfies Record<string, { name: string; flag: BookingFlag }>
const { selection, fineLook, designLook } = visits

export const statusColumns = [
  'beginnerStatus',
  'selectStatus',
  'refinerStatus',
  'lookRefinerStatus',
  'designerStatus',
  'lookDesignerStatus',
] as const
type StatusColumn = (typeof statusColumns)[number]

export interface BoardState {
  /** Names it in queries and counts. */
  columnIndex: number
  title: string
  /** States with the same one share their columns. The first four send it as text. */
  columnType: number | string
  meaning: string
  visit?: (typeof visits)[keyof typeof visits]
  /** How the meanings of its two halves begin, where they have any. */
  halves?: string
  /** What the state itself settles needs no filter. */
  settled?: StatusColumn[]
  /** Its rounds are about their products now, no longer about work to arrange. */
  hasProducts?: true
  group?: '取件'
}

const delivering = { hasProducts: true } as const
const pickingUp = { hasProducts: true, group: '取件' } as const

/** In the order of the tabs, which is also that of their settings on the server. */
// prettier-ignore
export const boardStates: BoardState[] = [
  { columnIndex: 1, title: '已订单未预约', columnType: '28', meaning: '已开单录系统还没有安排摄控的订单' },
  { columnIndex: 2, title: '已预约未拍摄', columnType: '28', meaning: '已经安排拍摄档期等待拍摄的订单' },
  { columnIndex: 3, title: '拍摄中', columnType: '29', meaning: '已开始拍摄，但拍摄未完成，可理解为拍摄中断' },
  { columnIndex: 4, title: '已拍摄未初修', columnType: '31', meaning: '已拍摄完成，还没有初修的订单',
    visit: selection, halves: '已拍摄完成，但还未初修，', settled: ['beginnerStatus'] },
  { columnIndex: 5, title: '已拍摄未选片', columnType: 31, meaning: '已拍摄完成，但还未选片的订单',
    visit: selection, halves: '已拍摄完成，但还未选片，', settled: ['selectStatus'] },
  { columnIndex: 6, title: '已初修未选片', columnType: 31, meaning: '已初修完成，但还未选片的订单',
    visit: selection, halves: '已初修完成，但还未选片，', settled: ['beginnerStatus', 'selectStatus'] },
  { columnIndex: 7, title: '选片中', columnType: 31, meaning: '已开始选片，但选片未完成，可理解为选片中断',
    settled: ['selectStatus'] },
  { columnIndex: 8, title: '已选片未精修', columnType: 32, meaning: '已选片完成，但还未精修的订单',
    visit: fineLook, halves: '已选片完成，但还未精修，', settled: ['selectStatus', 'refinerStatus'] },
  { columnIndex: 9, title: '已选片未设计', columnType: 34, meaning: '已选片完成，但还未设计的订单',
    visit: designLook, settled: ['selectStatus', 'designerStatus'] },
  { columnIndex: 10, title: '已精修未精修看版', columnType: 35, meaning: '已精修完成，但还未精修看板的订单',
    visit: fineLook, halves: '已精修完成，但还未精修看板', settled: ['refinerStatus', 'lookRefinerStatus'] },
  { columnIndex: 11, title: '精修看版中', columnType: 33, meaning: '已开始精修看版，但精修看版未完成，可理解为精修看版中断',
    settled: ['lookRefinerStatus'] },
  { columnIndex: 12, title: '已精修看版未设计', columnType: 34, meaning: '已精修看版完成，但还未设计的订单',
    visit: designLook, settled: ['lookRefinerStatus', 'designerStatus'] },
  { columnIndex: 13, title: '已设计未设计看版', columnType: 35, meaning: '已设计完成，但还未设计看版的订单',
    visit: designLook, halves: '已设计完成，但还未设计看板', settled: ['designerStatus', 'lookDesignerStatus'] },
  { columnIndex: 14, title: '设计看版中', columnType: 35, meaning: '已开始设计看版，但设计看版未完成，可理解为设计看版中断',
    settled: ['lookDesignerStatus'] },
  { columnIndex: 15, title: '已选片未发厂家', columnType: 74, meaning: '已选片完成，但还未发厂家的订单',
    settled: ['selectStatus'], ...delivering },
  { columnIndex: 21, title: '已精修看版未发厂家', columnType: 75, meaning: '已精修看板完成，但还未发厂家的订单', ...delivering },
  { columnIndex: 16, title: '已设计看版未发厂家', columnType: 75, meaning: '已设计看板完成，但还未发厂家的订单',
    settled: ['lookDesignerStatus'], ...delivering },
  { columnIndex: 17, title: '已发厂家', columnType: 36, meaning: '已完成发送厂家，但还未到店的订单', ...pickingUp },
  { columnIndex: 18, title: '厂家发出', columnType: 37, meaning: '已到店完成，但还未取件的订单', ...pickingUp },
  { columnIndex: 19, title: '部分完成', columnType: 38, meaning: '已部分完成的订单', ...pickingUp },
  { columnIndex: 20, title: '全部完成', columnType: 76, meaning: '已全部完成的订单', ...pickingUp },
]

export const booked = 1
const notBooked = 0

/** The two tabs of a state that is split, each with the value of its booking flag. */
export function halvesOf({ visit, halves }: BoardState) {
  if (!visit) return []
  const half = (value: number, word: string) => ({
    value,
    label: `${word}约${visit.name}`,
    meaning: halves && `${halves}且${word}安排${visit.name}档期的订单`,
  })
  return [half(booked, '已'), half(notBooked, '未')]
}
