import { useImageServer } from '@/common/image-server'
import { stageIs } from '@/common/order-lists'
import { countsOf, loadSourceCounts, usePhotoSource, useSourceSync } from '@/common/photos'
import { selectStatusNow } from '@/common/rounds'
import { loadStoreSettings, readSettings } from '@/common/stores/storeSettings'
import { ask, toast } from '@/core/feedback'
import { desktopHost } from '@/core/host'
import { whileBusy } from '@/core/presses'
import { syncToOwnStore, useAuthorisation, type Authorisation, type StageRow } from '@/stages'
import { cacheFolderOrWarning, isCacheOn } from '../cache/cacheSettings'
import { mustCacheFirst, openSelectionWindow } from './openWindow'
import { loadCompression } from './start.api'

/** Null until somebody has chosen one. */
export const sourceOf = ({ selectImgStatus }: StageRow) =>
  String(selectImgStatus ?? '') === '' ? null : Number(selectImgStatus)

async function cacheIsReady() {
  const host = desktopHost()
  return !host || !mustCacheFirst() || !(await isCacheOn()) || Boolean(await cacheFolderOrWarning(host))
}

async function goesOnDespiteCompression(row: StageRow, { selectStatus }: Authorisation, source: number) {
  if (!stageIs(selectStatus, 'waiting')) return true
  const running = await loadCompression(row, source)
  if (!running.ok) return true
  const state = typeof running.data === 'string' && running.data ? running.data : '照片正在压缩'
  return ask(`${state}。现在选片，部分照片可能暂时无法显示，是否继续？`)
}

/** Once something is picked, the photos stay those that were picked from. */
async function maySwitchSource(row: StageRow) {
  const status = await selectStatusNow(row)
  const isBegun = status !== undefined && !stageIs(status, 'waiting')
  if (isBegun) toast.warning('已有照片入选，不能再更换选片类型')
  return status !== undefined && !isBegun
}

/** The checks and questions between a row and its window. */
export function useStartSelection() {
  const imageServer = useImageServer()
  const authorise = useAuthorisation()
  const askSource = usePhotoSource()
  const offerSync = useSourceSync()

  /** Undefined when the user gives up, or photos have to be fetched first. */
  async function sourceInPlace(row: StageRow, known: number, asks: boolean) {
    const result = await loadSourceCounts(row)
    if (!result.ok) return undefined
    const counts = result.data ?? {}
    const sync = (source: number) => syncToOwnStore(row, source ? 1 : 0)
    if (asks) return askSource({ counts, sync })

    // The dialog is about the source that lacks photos: a sync of the other one would never clear the way.
    const lacking = [known, 1 - known].find((source) => countsOf(counts, source).lackingPhotos)
    if (lacking === undefined) return known
    // the count may be wrong, or nobody can fetch them: whoever is with the customer decides
    const hasBegun = await offerSync({ counts, source: lacking, sync, mayEnter: true })
    return hasBegun === false ? known : undefined
  }

  async function start(row: StageRow, { switches = false } = {}) {
    if (switches && !(await maySwitchSource(row))) return
    if (!(await imageServer.ready()) || !(await cacheIsReady())) return
    const [authorised, stored] = await Promise.all([authorise(row), loadStoreSettings()])
    if (!authorised) return
    const settings = readSettings(stored.ok ? stored.data : {})
    const known = sourceOf(row) ?? settings.selectImgStatus
    const asks = switches || (sourceOf(row) === null && settings.showSelectDialog === 1)
    // with a manager standing by, nothing more is asked
    const source = authorised.token === undefined ? await sourceInPlace(row, known, asks) : known
    if (source === undefined || !(await goesOnDespiteCompression(row, authorised, source))) return
    await openSelectionWindow(row, { ...authorised, source })
    row.selectImgStatus = source // as the window stores it: the list is older
  }

  return {
    start: (row: StageRow) => whileBusy(() => start(row)),
    /** For whoever has begun with the wrong photos: asks again which ones the customer selects from. */
    switchSource: (row: StageRow) => whileBusy(() => start(row, { switches: true })),
  }
}
