import { codeTable, type CodeOf } from '@/core/blocks'
import { activityKinds } from '../../activities/kinds'

/** The kinds of stores that content can be shared with. */
export const sharedStoreKinds = codeTable([
  { code: 0, text: '儿童' },
  { code: 1, text: '婚纱' },
  { code: 2, text: '其他' },
])
export type StoreKind = CodeOf<typeof sharedStoreKinds>

export const bannerTypes = codeTable([
  { code: 1, text: '首页轮播图' },
  { code: 10, text: '商城轮播图' },
])

/** A list row as the dialog shows it; each kind of content has fields of its own. */
export type ShareItem = Record<string, string | number | null | undefined>

interface ShownField {
  label: string
  name: string
  as?: 'picture' | 'quantity'
  /** The field holds one of these codes. */
  codes?: { text: (code: unknown) => string }
}

/** What is shown of an item, by the dialog's title. */
const shownFields = {
  活动共享: [
    { label: '活动类型', name: 'activityType', codes: activityKinds },
    { label: '活动标题', name: 'activityName' },
  ],
  音乐共享: [
    { label: '音乐类型', name: 'musicType' },
    { label: '音乐标题', name: 'musicName' },
  ],
  客片共享: [
    { label: '客片类型', name: 'printType' },
    { label: '样片标题', name: 'printName' },
  ],
  商品共享: [
    { label: '商品名称', name: 'commodityName' },
    { label: '商品数量', name: 'commodityNum', as: 'quantity' },
    { label: '商品图片', name: 'commodityUrl', as: 'picture' },
  ],
  轮播图共享: [
    { label: '轮播图类型', name: 'bannerType', codes: bannerTypes },
    { label: '轮播图名称', name: 'bannerName' },
    { label: '图片', name: 'bannerUrl', as: 'picture' },
  ],
  接单手册共享: [
    { label: '接单手册名称', name: 'manualName' },
    { label: '标题', name: 'manualTitle' },
    { label: '图标', name: 'manualUrl', as: 'picture' },
  ],
} satisfies Record<string, ShownField[]>
export type ShareTitle = keyof typeof shownFields

export const fieldsOf = (title: ShareTitle): ShownField[] => shownFields[title]

export function textOf(item: ShareItem, { name, codes }: ShownField) {
  const value = item[name]
  return codes ? codes.text(value) : value
}

/** What became of a share; the screen gets it from the service that it shares through. */
export interface ShareResult {
  successNum: number
  failNum: number
  failures: { storeName: string; reason: string }[] | null
}
