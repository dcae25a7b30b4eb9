import { takeInChanges } from '@/core/blocks'
import { isAlike } from '@/core/helpers/mergeChanges'
import { omit } from '@/core/helpers/omit'
import { mapData } from '@/core/request'
import { packageKinds } from '@/common/packageKinds'
import { serviceTerms, type PackageForm, type Shootings } from '../package'
import { loadPackage } from './packageEditor.api'
import { toForm } from './packageForm'

const labels = {
  seryName: '套系名称',
  seryTypeIds: '套系类型',
  seryLabelId: '套系标签',
  serviceTypeIds: '服务类型',
  seryPrice: '套系价格',
  advanceAmount: '预定金',
  originalPrice: '原价',
  serviceTerm: '有效期',
  falseBrowserNum: '浏览量',
  falseSaleNum: '销量',
  viewOriginal: '原片权限',
  viewPreliminary: '初修权限',
  viewIntensive: '精修权限',
  viewDesign: '设计权限',
  imgUrls: '展示图片',
  seryDetails: '详情图片',
  seryRelationIds: '关联套系',
  shootings: '拍摄次数和产品',
}
const unworded = () => undefined
const texts = {
  seryLabelId: packageKinds.text,
  serviceTerm: serviceTerms.text,
  viewOriginal: unworded,
  viewPreliminary: unworded,
  viewIntensive: unworded,
  viewDesign: unworded,
  seryDetails: unworded,
  shootings: unworded,
}

/** The lists of the shootings only fit each other: all of them are the user's or the colleague's. */
function pack(form: PackageForm) {
  const { seryGrowScenics, seryGrowProducts, seryGrowServiceProducts } = form
  const shootings: Shootings = { seryGrowScenics, seryGrowProducts, seryGrowServiceProducts }
  return { ...omit(form, 'seryGrowScenics', 'seryGrowProducts', 'seryGrowServiceProducts'), shootings }
}
const unpack = ({ shootings, ...fields }: ReturnType<typeof pack>): PackageForm => ({ ...fields, ...shootings })

/** Whether what is stored says all that the form does: lines get their ids, and zeros, when they are stored. */
function says(stored: unknown, typed: unknown): boolean {
  if (Array.isArray(typed)) {
    return Array.isArray(stored) && stored.length === typed.length && typed.every((one, at) => says(stored[at], one))
  }
  if (typeof typed !== 'object' || !typed) return isAlike(stored, typed) || (!typed && Number(stored ?? 0) === 0)
  const fields = Object.entries(typed).filter(([name]) => name !== 'id' && name !== 'seryId')
  return fields.every(([name, value]) => says((stored as Record<string, unknown> | undefined)?.[name], value))
}

/** As `takeInChanges`, for the package with this id. */
export async function takeInPackageChanges(id: number, was: PackageForm, form: PackageForm) {
  const mine = pack(form)
  async function read() {
    const now = mapData(await loadPackage(id), (stored) => pack(toForm(stored)))
    // an earlier save without an answer has arrived
    if (now.ok && says(now.data.shootings, mine.shootings)) mine.shootings = now.data.shootings
    return now
  }
  const sets = ['seryTypeIds', 'serviceTypeIds', 'seryRelationIds']
  const taken = await takeInChanges({ was: pack(was), mine, read, labels, texts, sets })
  return taken && { was: unpack(taken.was), mine: unpack(taken.mine) }
}
