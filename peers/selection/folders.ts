import { selectionStaff } from '../common/callers'
import { keyOf, type Round, type RoundKey } from '../common/orders/records'
import { putAside, selectionOf } from '../common/selection/copies'
import { whyClosed } from '../common/selection/reopening'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { mediaRows, narrowed } from '../stages/photoLists'
import { ofRound } from '../stages/stageRecord'
import { selectionPage } from './menu'
import { path } from './path'
import { inOrder } from './photoViews'
import { withCopies } from './picks'

declare module '../kernel/records' {
  interface RecordKinds {
    sceneFolders: RoundKey & { id: number; folderName: string }
    /** `id` is that of its store. */
    folderTemplates: { id: number; names: string[] }
  }
}

/** Requests call the place outside all folders -1; a photo there has the `folderId` 0. */
const folderIdOf = (sent: unknown) => Math.max(0, Number(sent))

const foldersOf = ({ collection }: Studio, round: RoundKey) => collection('sceneFolders').where(keyOf(round))
const findFolder = (studio: Studio, round: RoundKey, sent: unknown) =>
  foldersOf(studio, round).find(({ id }) => id === Number(sent))
const folderGone = refuse('该文件夹不存在或已删除')

const namesIn = ({ body }: Call) => [body.folderNameList ?? []].flat().map((name) => String(name ?? '').trim())

function listPhotos(round: RoundKey, call: Call) {
  const id = folderIdOf(call.body.id)
  if (id && !findFolder(call, round, id)) return folderGone
  const inside = narrowed(selectionOf(call, round), ({ folderId }) => folderId === id)
  return ok(mediaRows(call, inOrder(inside, call.body.sort)).imgs)
}

function save(round: RoundKey, call: Call) {
  const folderName = String(call.body.folderName ?? '').trim()
  const folder = findFolder(call, round, call.body.id)
  if (call.body.id && !folder) return folderGone
  if (!folderName) return refuse('文件夹名称不能为空')
  if (foldersOf(call, round).some((other) => other !== folder && other.folderName === folderName)) {
    return refuse('文件夹名称已存在')
  }
  call.collection('sceneFolders').save({ id: folder?.id, ...keyOf(round), folderName })
  return ok()
}

/** Its photos are put aside, and come back outside all folders. */
function remove(round: Readonly<Round>, call: Call) {
  const folder = findFolder(call, round, call.body.id)
  if (!folder) return folderGone
  const refusal = whyClosed(call, round)
  if (refusal) return refusal
  const photos = call.collection('photos').where({ ...keyOf(round), folderId: folder.id })
  putAside(call, photos)
  for (const { id } of photos) call.collection('photos').patch(id, { folderId: 0 })
  call.collection('sceneFolders').remove(folder.id)
  return ok()
}

const move = (call: Call) =>
  withCopies(call, 'photos', (copies, round) => {
    const folderId = folderIdOf(call.body.folderId)
    if (folderId !== 0 && !findFolder(call, round, folderId)) return folderGone
    for (const { id } of copies) call.collection('photos').patch(id, { folderId })
    return ok()
  })

function saveTemplates(call: Call) {
  const names = namesIn(call)
  if (names.includes('')) return refuse('文件夹名称不能为空')
  if (new Set(names).size < names.length) return refuse('文件夹名称已存在')
  call.collection('folderTemplates').save({ id: call.store.id, names })
  return ok()
}

function addFromTemplates(round: RoundKey, call: Call) {
  const names = namesIn(call).filter(Boolean)
  if (!names.length) return refuse('请至少选择一个文件夹')
  for (const folderName of names) call.collection('sceneFolders').upsert({ ...keyOf(round), folderName }, {})
  return ok()
}

export const folderEndpoints = [
  route(
    'post',
    path('getSelectedFolderList'),
    selectionPage,
    ofRound((round, call) => ok(foldersOf(call, round))),
  ),
  route('post', path('getSelectedFolderImgList'), selectionPage, ofRound(listPhotos)),
  route('post', path('saveSelectedFolder'), selectionStaff, ofRound(save)),
  route('post', path('delSelectedFolder'), selectionStaff, ofRound(remove)),
  route('post', path('moveSelectedFolderImg'), selectionStaff, move),
  route('get', path('getSelectedFolderTemplate'), selectionPage, ({ collection, store }) =>
    ok(collection('folderTemplates').find(store.id)?.names ?? []),
  ),
  route('post', path('saveSelectedFolderTemplate'), 'choosePhotosList_folderTemplate_edit', saveTemplates),
  route('post', path('useSelectedFolderTemplate'), selectionStaff, ofRound(addFromTemplates)),
]

export function seedFolderTemplates({ collection }: Studio) {
  for (const id of [1, 2, 3]) {
    collection('folderTemplates').insert({ id, names: ['内景', '外景', '全家福', '单人', '夜景', '花絮'] })
  }
}
