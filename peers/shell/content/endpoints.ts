import { releaseNotesPage } from '../../common/callers'
import { filmsIn } from '../../common/films'
import { allowed } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'

/** Whoever writes the notes sees those too that are switched off. */
function notesFor(call: Call) {
  const notes = call.collection('versionNotes')
  return allowed(call, releaseNotesPage) ? notes.all() : notes.where({ status: 1 })
}

/** What the platform's operator writes for all studios; the newest comes first. */
export const contentEndpoints = [
  route('post', 'sorvane/setting/version/list', 'everybody', (call) => {
    const { body } = call
    const page = pageOf(filterRows(notesFor(call).toReversed(), body, { versionTitle: true, productType: true }), body)
    const pageNumber = (Number(body.pageNumber) || 1) - 1
    return ok({ ...page, pageable: { pageNumber, pageSize: Number(body.pageSize) || 10 } })
  }),
  route('post', 'sorvane/setting/getVersionById', 'everybody', (call) => {
    const note = notesFor(call).find(({ id }) => id === Number(call.body.id))
    return note ? ok({ ...note, videoList: filmsIn(call, note.videos) }) : refuse('该版本说明已删除')
  }),
]
