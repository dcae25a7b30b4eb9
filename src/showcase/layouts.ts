import { codeTable } from '@/core/blocks'

/** How the covers of a page stand. Everything else follows: the cards, the hint, the sketch and the frame for cutting. */
export interface Layout {
  id: number
  text: string
  columns: number
  /** The recommended size of a cover in pixels. */
  width: number
  height: number
  /** Taken where a page has none yet. */
  isUsual?: boolean
  /** Where the names of groups don't stand on their covers as chosen. */
  groupNames?: 'below' | 'none'
}

/** Where the modules stand on the counter's home page. */
export const navigationLayouts = codeTable([
  { code: 1, text: '底部居左' },
  { code: 2, text: '底部居中' },
  { code: 3, text: '顶部居左' },
  { code: 4, text: '底部' },
])

const square = { width: 810, height: 810 }
const landscape = { width: 1080, height: 675 }
const upright = { width: 800, height: 1280 }

export const counterLayouts: Record<'modules' | 'cases', Layout[]> = {
  modules: [
    { id: 1, text: '一行三个，方图封面', columns: 3, ...square, isUsual: true },
    { id: 2, text: '一行三个，横图封面', columns: 3, ...landscape },
    { id: 3, text: '一行四个，竖图封面', columns: 4, ...upright },
  ],
  cases: [
    { id: 1, text: '一行两个，横图封面', columns: 2, width: 1650, height: 1030 },
    { id: 2, text: '一行三个，横图封面', columns: 3, ...landscape, isUsual: true },
    { id: 3, text: '一行四个，竖图封面', columns: 4, ...upright },
    { id: 4, text: '一行四个，方图封面', columns: 4, ...square },
  ],
}

const ofSite: Layout[] = [
  { id: 1, text: '一列竖图封面', columns: 1, ...upright },
  { id: 2, text: '一列横图封面', columns: 1, ...landscape, groupNames: 'below' },
  { id: 3, text: '两列竖图封面', columns: 2, ...upright },
  { id: 4, text: '两列方图封面', columns: 2, ...square, isUsual: true, groupNames: 'none' },
]
export const siteLayouts = { modules: ofSite, cases: ofSite }

export const layoutOf = (layouts: Layout[], id: unknown): Layout =>
  layouts.find((layout) => String(layout.id) === String(id)) ?? layouts.find(({ isUsual }) => isUsual) ?? layouts[0]!

export const sizeHint = ({ width, height }: Layout) => `建议尺寸${width}x${height}px`
/** The frame in which a cover is cut; what comes out is twice as large. */
export const cutFrame = ({ width, height }: Layout) => ({ width: width / 2, height: height / 2 })
