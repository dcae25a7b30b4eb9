import { packageKinds } from '@/common/packageKinds'
import { sendChange, takeInChanges, useSingleSave } from '@/core/blocks'
import { isAlike } from '@/core/helpers/isAlike'
import { pick } from '@/core/helpers/omit'
import type { CallResult } from '@/core/request'
import { serviceTerms, type PackageBasics, type PackageRow } from '../package'

const labels = {
  seryName: '套系名称',
  seryTypeIds: '套系类型',
  seryLabelId: '套系标签',
  serviceTypeIds: '服务类型',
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
  coverUrl: '封面',
  suitAge: '适用年龄',
  seryAbstract: '套系简介',
  seryDetail: '套系介绍',
  tsorvaneSeryDetail: '套系详情',
  contents: '价格、拍摄次数和产品',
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
  seryDetail: unworded,
  coverUrl: unworded,
  contents: ({ seryPrice }: PackageBasics) => `${seryPrice}元`,
}
const sets = ['seryTypeIds', 'serviceTypeIds', 'seryRelationIds']
const prices = ['seryPrice', 'advanceAmount', 'originalPrice'] as const

/** Whether what is stored says all that the form does: lines get their ids, other ones even, and zeros as they are stored. */
function says(stored: unknown, typed: unknown): boolean {
  if (Array.isArray(typed)) {
    return Array.isArray(stored) && stored.length === typed.length && typed.every((one, at) => says(stored[at], one))
  }
  if (typeof typed !== 'object' || !typed) return isAlike(stored, typed) || (!typed && Number(stored ?? 0) === 0)
  const fields = Object.entries(typed).filter(([name]) => !['id', 'seryId', 'productId'].includes(name))
  return fields.every(([name, value]) => says((stored as Record<string, unknown> | undefined)?.[name], value))
}

interface SharedPackage<Form> {
  was: Form
  mine: Form
  /** Nothing: it is gone. */
  read: () => Promise<CallResult<Form | null>>
  /** The fields that say what is in it. They only fit each other, and the price: all are the user's or the colleague's. */
  contents: readonly (keyof Form & string)[]
}

/** As `takeInChanges`, for a package. */
export function takeInPackageChanges<Form extends PackageBasics>({ was, mine, read, contents }: SharedPackage<Form>) {
  const own = { ...mine }
  const sold = [...contents, ...prices]
  async function readAgain() {
    const now = await read()
    const stored = now.ok && now.data && pick(now.data, sold)
    // an earlier save without an answer has arrived
    if (stored && says(stored, pick(own, sold))) Object.assign(own, stored)
    return now
  }
  return takeInChanges({ was, mine: own, read: readAgain, labels, texts, sets, together: { contents: sold } })
}

interface Sends {
  add: () => Promise<CallResult<unknown>>
  edit: (id: number) => Promise<CallResult<unknown>>
}

/**
 * Adds a package once. One without an answer is known by its name; when an earlier version of it has arrived, what was
 * typed since is a change of that.
 */
export function useNewPackage<Form extends { seryName: string }>(
  search: (seryName: string) => Promise<CallResult<PackageRow[] | undefined>>,
) {
  const single = useSingleSave<Form, unknown, PackageRow>({
    load: ({ seryName }) => search(seryName),
    idOf: ({ seryId }) => seryId,
    isSame: ({ seryName }, wanted) => seryName === wanted.seryName.trim(),
    answerOf: () => null,
  })
  return (form: Form, { add, edit }: Sends) =>
    single.save(JSON.parse(JSON.stringify(form)) as Form, add, {
      follow: async ({ row }) => row && sendChange(edit(row.seryId)),
    })
}
