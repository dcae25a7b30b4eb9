import type { BestCase } from '../../../src/common/cases/cases'
import type { Area } from '../../common/area'
import { contentTeam } from '../../common/callers'
import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'

const gone = refuse('该案例已删除')

const blankCase = {
  thumbnailUrl: '',
  qrCodeUrl: '',
  caseType: 0,
  caseCategory: 0,
  labelIds: ',,',
  storeName: '',
  browserNum: 0,
  shareNum: 0,
  enrollNum: 0,
  isShow: 1,
}

/** Labels are kept as ",3,7,". */
const hasLabel = ({ labelIds }: { labelIds: string }, id: number) => labelIds.includes(`,${id},`)
const conditions = { caseCategory: true, caseType: true, isShow: true, storeName: true, labelId: hasLabel } as const

/** By `sortType`. */
const figures: Record<string, (entry: Readonly<BestCase>) => number> = {
  1: ({ browserNum }) => browserNum,
  2: ({ shareNum }) => shareNum,
  3: ({ enrollNum }) => enrollNum,
  4: ({ updateTime }) => Date.parse(updateTime),
}

/** By `sort`. */
const directions: Record<string, 1 | -1> = { 0: 1, 1: -1 }

function formOf(body: object) {
  const form = saveForm(body, blankCase)
  const { browserNum, shareNum, enrollNum } = form
  const counts = { browserNum: Number(browserNum), shareNum: Number(shareNum), enrollNum: Number(enrollNum) }
  return { ...form, ...counts, updateTime: momentText() }
}
const faultOf = ({ thumbnailUrl, qrCodeUrl, caseCategory, storeName }: typeof blankCase) =>
  thumbnailUrl && qrCodeUrl && caseCategory && storeName ? undefined : refuse('请补全图片、活动类型和门店')

const endpoints = [
  /** For the operator's staff, who publish them. */
  route('post', 'sorvane/bestCase/getListA', contentTeam, ({ collection, body }) =>
    ok(pageOf(filterRows(collection('bestCases').all().toReversed(), body, conditions), body)),
  ),
  /** For the stores; all of them where no page is asked for. */
  route('post', 'sorvane/bestCase/getListB', 'everybody', ({ collection, body }) => {
    const { sortType, sort, pageSize } = body
    const found = filterRows(collection('bestCases').where({ isShow: 1 }).toReversed(), body, conditions)
    const figure = figures[String(sortType)]
    const direction = directions[String(sort)]
    if (figure && direction) found.sort((one, other) => direction * (figure(one) - figure(other)))
    return ok(pageOf(found, pageSize ? body : { pageSize: found.length }))
  }),
  route('post', 'sorvane/bestCase/addCase', contentTeam, ({ collection, body }) => {
    const form = formOf(body)
    const fault = faultOf(form)
    if (!fault) collection('bestCases').insert(form)
    return fault ?? ok()
  }),
  route('post', 'sorvane/bestCase/updateBestCase', contentTeam, ({ collection, body }) => {
    const form = formOf(body)
    return faultOf(form) ?? (collection('bestCases').patch(body.id, form) ? ok() : gone)
  }),
  route('post', 'sorvane/bestCase/updateShow', contentTeam, ({ collection, body }) => {
    const changed = { isShow: Number(body.isShow) ? 1 : 0, updateTime: momentText() }
    return collection('bestCases').patch(body.id, changed) ? ok() : gone
  }),
  route('post', 'sorvane/bestCase/deleteBestCase', contentTeam, ({ collection, body }) => {
    if (!collection('bestCases').find(body.id)) return gone
    collection('bestCases').remove(body.id)
    return ok()
  }),
]

/** The first cases come with the other contents of the operator. */
export const bestCases: Area = {
  name: 'bestCases',
  menu: [{ directory: '营销', name: '营销案例', url: '/bestPractice', sort: 60, roles: 'everybody' }],
  endpoints: { storeApi: endpoints },
}
