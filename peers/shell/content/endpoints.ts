import { ok, refuse, route } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'

/** What the platform's operator writes for all studios; the newest comes first. */
export const contentEndpoints = [
  route('post', 'sorvane/setting/version/list', 'everybody', ({ collection, body }) => {
    const notes = collection('versionNotes').all().toReversed()
    const page = pageOf(filterRows(notes, body, { versionTitle: true, productType: true }), body)
    const pageNumber = (Number(body.pageNumber) || 1) - 1
    return ok({ ...page, pageable: { pageNumber, pageSize: Number(body.pageSize) || 10 } })
  }),
  route('post', 'sorvane/setting/getVersionById', 'everybody', ({ collection, body }) => {
    const note = collection('versionNotes').find(body.id)
    return note ? ok(note) : refuse('该版本说明已删除')
  }),
]
