import type { Area } from '../../common/area'
import { contentTeam } from '../../common/callers'
import { allowed } from '../../common/organisation/access'
import { isWithin } from '../../kernel/days'
import { ok, refuse, route, type Fields } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'
import type { LibraryCase } from '../../shell/content/records'

const gone = refuse('该案例已删除')

const blankCase = {
  title: '',
  thumbnailUrl: '',
  caseType: 0,
  labelIds: ',,',
  isHot: 0,
  falseBrowserNum: 0,
  falseDownNum: 0,
  zipUrl: '',
  zipName: '',
  zipLength: 0,
  content: '',
  isShow: 1,
}

const withTotals = (entry: Readonly<LibraryCase>) => ({
  ...entry,
  totalBrowserNum: entry.falseBrowserNum + entry.realBrowserNum,
  totalDownNum: entry.falseDownNum + entry.realDownNum,
})
type Row = ReturnType<typeof withTotals>

/** Labels are kept as ",3,7,". */
const hasLabel = ({ labelIds }: Row, id: number) => labelIds.includes(`,${id},`)
const conditions = { title: true, caseType: true, isShow: true, isHot: true, labelId: hasLabel } as const

/** By `sortType`. */
const figures: Record<string, (row: Row) => number> = {
  1: ({ updateTime }) => Date.parse(updateTime),
  2: ({ totalBrowserNum }) => totalBrowserNum,
  3: ({ totalDownNum }) => totalDownNum,
}
function inOrder(rows: Row[], sortType: unknown, sort: unknown) {
  const figure = figures[String(sortType)]
  if (!figure || !['0', '1'].includes(String(sort))) return rows
  const sign = String(sort) === '1' ? -1 : 1
  return rows.toSorted((one, other) => sign * (figure(one) - figure(other)))
}

function formOf(body: object) {
  const form = saveForm(body, blankCase)
  return {
    ...form,
    falseBrowserNum: Number(form.falseBrowserNum) || 0,
    falseDownNum: Number(form.falseDownNum) || 0,
    updateTime: momentText(),
  }
}
const needed = ['title', 'thumbnailUrl', 'zipUrl', 'content', 'falseBrowserNum']
const faultOf = (body: Fields) =>
  needed.every((field) => (body[field] ?? '') !== '') ? undefined : refuse('请补全标题、封面、浏览量、压缩包和内容')

const endpoints = [
  /** For the operator's staff, who publish them. */
  route('post', 'sorvane/caseLibrary/getListA', contentTeam, ({ collection, body }) => {
    const rows = collection('caseLibrary').all().toReversed().map(withTotals)
    return ok(pageOf(filterRows(rows, body, conditions), body))
  }),
  /** For the stores; all of them where no page is asked for. */
  route('post', 'sorvane/caseLibrary/getListB', 'everybody', ({ collection, body }) => {
    const { startTime, endTime, sortType, sort, pageSize } = body
    const rows = collection('caseLibrary').where({ isShow: 1 }).toReversed().map(withTotals)
    const found = filterRows(rows, body, conditions).filter((row) => isWithin(row.updateTime, startTime, endTime))
    return ok(pageOf(inOrder(found, sortType, sort), pageSize ? body : { pageSize: found.length }))
  }),
  route('post', 'sorvane/caseLibrary/getLibraryInfo', 'everybody', (call) => {
    const entry = call.collection('caseLibrary').find(call.body.id)
    return entry && (entry.isShow || allowed(call, contentTeam)) ? ok(withTotals(entry)) : gone
  }),
  route<{ id?: number; type?: number }>(
    'post',
    'sorvane/caseLibrary/updateBrowserOrDownNum',
    'everybody',
    ({ collection, body }) => {
      const entry = collection('caseLibrary').find(body.id)
      if (!entry) return gone
      const isView = body.type === 1
      collection('caseLibrary').patch(entry.id, {
        realBrowserNum: entry.realBrowserNum + (isView ? 1 : 0),
        realDownNum: entry.realDownNum + (isView ? 0 : 1),
      })
      return ok()
    },
  ),

  route('post', 'sorvane/caseLibrary/addCaseLibrary', contentTeam, ({ collection, body }) => {
    const fault = faultOf(body)
    if (!fault) collection('caseLibrary').insert({ ...formOf(body), realBrowserNum: 0, realDownNum: 0 })
    return fault ?? ok()
  }),
  route(
    'post',
    'sorvane/caseLibrary/updateCaseLibrary',
    contentTeam,
    ({ collection, body }) => faultOf(body) ?? (collection('caseLibrary').patch(body.id, formOf(body)) ? ok() : gone),
  ),
  route('post', 'sorvane/caseLibrary/updateShow', contentTeam, ({ collection, body }) => {
    const changed = { isShow: Number(body.isShow) ? 1 : 0, updateTime: momentText() }
    return collection('caseLibrary').patch(body.id, changed) ? ok() : gone
  }),
  route('post', 'sorvane/caseLibrary/deleteCaseLibrary', contentTeam, ({ collection, body }) => {
    if (!collection('caseLibrary').find(body.id)) return gone
    collection('caseLibrary').remove(body.id)
    return ok()
  }),
]

/** The first plans come with the other contents of the operator. */
export const knowledgeBase: Area = { name: 'knowledgeBase', endpoints: { storeApi: endpoints } }
