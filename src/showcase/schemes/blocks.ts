/** One cell of a picture block; without an address it is an empty one. */
interface SchemePicture {
  name: string
  url: string
}

/** What somebody fills in: a name, a phone number. */
interface SchemeField {
  name: string
  type: string
  value: string
  style: object
}

/** A template is a list of these, from top to bottom. */
export interface SchemeBlock {
  name: string
  type: 'textTemplate' | 'pictureTemplate' | 'collection'
  value: SchemePicture[]
  style: object
  /** The fields of a text block. */
  children?: SchemeField[]
}

/** A field that was dropped beside the blocks becomes one. */
export type Dropped = SchemeBlock | SchemeField

const field = (name: string, type: string, style = {}): SchemeField => ({ name, type, value: '', style })
const first = { 'margin-left': 0 }

export const palette: SchemeBlock[] = [
  {
    name: '方案制作人',
    type: 'textTemplate',
    value: [],
    style: {},
    // stored templates know the makers by these types
    children: [
      field('摄影师', 'name'),
      field('摄影助理', 'phone'),
      field('化妆师', 'phone'),
      field('化妆助理', 'phone'),
      field('引导师', 'phone'),
      field('引导助理', 'phone'),
    ],
  },
  {
    name: '文字模板',
    type: 'textTemplate',
    value: [],
    style: {},
    children: [
      field('姓名', 'name', first),
      field('手机', 'phone'),
      field('身高', 'height'),
      field('体重', 'weight'),
      field('鞋码', 'shoeSize', first),
      field('摄像需求', 'cameraDemand'),
      field('妆面需求', 'makeupDemand'),
      field('其他', 'other'),
    ],
  },
  { name: '图片模板', type: 'pictureTemplate', value: [], style: {} },
  { name: '收藏内容', type: 'collection', value: [], style: {} },
]

const blockTypes = ['textTemplate', 'pictureTemplate', 'collection']
const isBlock = (one: Dropped): one is SchemeBlock => blockTypes.includes(one.type)

const asBlock = (one: Dropped): SchemeBlock =>
  isBlock(one) ? one : { name: '文字模板', type: 'textTemplate', value: [], style: {}, children: [one] }

/** The blocks after something was added: loose fields get a block of their own, and only one holds what was collected. */
export function settle(dropped: Dropped[]): { blocks: SchemeBlock[]; hadTwoCollections: boolean } {
  const all = dropped.map(asBlock)
  const blocks = all.filter(
    (block, place) => block.type !== 'collection' || all.findIndex(({ type }) => type === 'collection') === place,
  )
  return { blocks, hadTwoCollections: blocks.length < all.length }
}

export const cellsInRow = 5

/** How many empty cells fill up the last row. A single picture in it stays alone. */
export function emptyCells(pictures: number) {
  const inLastRow = pictures % cellsInRow
  return inLastRow > 1 ? cellsInRow - inLastRow : 0
}

/** What a template's text holds; nothing if it can't be read. */
export function readBlocks(content: string | null | undefined): SchemeBlock[] {
  let blocks: unknown
  try {
    blocks = JSON.parse(content ?? '')
  } catch {
    return []
  }
  if (!Array.isArray(blocks)) return []
  return (blocks as SchemeBlock[])
    .filter((block) => block && isBlock(block))
    .map((block) => ({
      ...block,
      // older templates were stored with the empty cells of their preview
      value: (block.value ?? []).filter((picture) => picture?.url),
      ...(block.type === 'textTemplate' && { children: block.children ?? [] }),
    }))
}
