import { releaseNotesPage } from '../../common/callers'
import { ok, refuse, route } from '../../kernel/endpoint'
import { flagOf, saveForm } from '../../kernel/lists'
import { momentText } from '../../kernel/moments'

const gone = refuse('该版本说明已删除')

const blankNote = {
  productType: '' as number | '',
  versionNum: '',
  versionTitle: '',
  versionDescribe: '',
  videos: '',
}

/** Writes what all stores read in their version screens. */
export const releaseNoteEndpoints = [
  route('post', 'sorvane/setting/version/save', releaseNotesPage, ({ collection, body }) => {
    const { videos, ...form } = saveForm(body, blankNote)
    if (!Object.values(form).every(Boolean)) return refuse('请填写产品类型、版本号、版本主题和内容')
    const note = { ...form, videos, createTime: momentText() }
    if (!body.id) collection('versionNotes').insert({ ...note, status: 1 })
    else if (!collection('versionNotes').patch(body.id, note)) return gone
    return ok()
  }),
  route('post', 'sorvane/setting/deleteVersionById', releaseNotesPage, ({ collection, body }) => {
    if (!collection('versionNotes').find(body.id)) return gone
    collection('versionNotes').remove(body.id)
    return ok()
  }),
  route('post', 'sorvane/setting/version/updateVersionStatus', releaseNotesPage, ({ collection, body }) =>
    collection('versionNotes').patch(body.id, { status: flagOf(body.status) }) ? ok() : gone,
  ),
]
