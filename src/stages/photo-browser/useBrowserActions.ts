import { ref } from 'vue'
import { lookStates } from '@/common/order-lists'
import { productsText, savePhotoRemark, selectionParts, type Photo } from '@/common/photos'
import { runAction, useAnswer } from '@/core/blocks'
import NoteDialog from '@/core/blocks/NoteDialog.vue'
import { ask, toast } from '@/core/feedback'
import { once } from '@/core/helpers/turns'
import { whileBusy } from '@/core/presses'
import { mapData, type CallResult } from '@/core/request'
import { syncToOwnStore } from '../cloud/sync'
import { usePhotoExport } from '../cloud/usePhotoExport'
import { useNamesakes } from '../namesakes/useNamesakes'
import { useAuthorisation } from '../selection-consent/useAuthorisation'
import { everyRepairCount, photosOf } from './browsers'
import DeleteDialog from './DeleteDialog.vue'
import * as api from './photoBrowser.api'
import type { BrowsedPhotos } from './useBrowsedPhotos'

/** What staff do with the photos of the browser. After `changed` the round's row may be another now. */
export function useBrowserActions(browsed: BrowsedPhotos, on: { changed: () => void; done: () => void }) {
  const { row, browser, view } = browsed
  const askForReach = useAnswer(DeleteDialog)
  const askForRemark = useAnswer(NoteDialog)
  const { exportPhotos } = usePhotoExport()

  function reload() {
    on.changed()
    return browsed.reload()
  }

  /** Thousands of photos take their time, and the menu or question that began it is gone. */
  const isSending = ref(false)

  /** Waits for both kinds, tells once and reloads once. Marks outlive a refusal. */
  async function conclude(send: () => Promise<CallResult<unknown>[]>, okText?: string) {
    const results = await once(isSending)(send)()
    if (!results) return
    if (results.every(({ ok }) => ok)) {
      toast.success(okText ?? results[0]!.msg)
      await reload()
    } else if (results.some((result) => result.ok || result.why === 'failed')) {
      await lookAgain()
    }
  }

  /** Only the photos tell what has been done without an answer. */
  function lookAgain() {
    on.changed()
    return browsed.refresh()
  }

  const look = () => (view.stage === photosOf.design ? 'lookDesignerStatus' : 'lookRefinerStatus')
  /** The looks that a repair has opened again: the row still has them as they were. */
  const reopened = new Set<ReturnType<typeof look>>()
  async function repair(sent: Promise<CallResult<unknown>>) {
    const result = await sent
    if (result.ok) reopened.add(look())
    if (!result.ok && result.why === 'failed') await lookAgain()
    return result
  }

  async function count(counts: 0 | 1) {
    const { chosen } = browsed
    if (chosen.length) await conclude(() => api.sendCounting(row, chosen, counts), '修改成功')
    else toast.warning('请选择需要操作的视频和图片')
  }

  async function confirmDeletion(chosen: readonly Photo[]): Promise<api.DeleteReach | undefined> {
    const inProducts = productsText(chosen)
    if (browser.feedsSelection) return askForReach({ count: chosen.length, inProducts })
    if (await ask(inProducts + (browser.deleteQuestion ?? '此操作将删除该文件, 是否继续?'))) return {}
    toast.info('已取消删除')
  }

  const authorise = useAuthorisation()
  /** Asked for once in this browser. */
  let token: string | undefined
  async function mayChangeSelection() {
    if (token !== undefined) return true
    const authorised = await whileBusy(() => authorise(row))
    token = authorised?.token
    return authorised !== undefined
  }

  const remove = once()(async () => {
    const { chosen, kind } = browsed
    if (!chosen.length) return void toast.warning(browser.nothingToDelete ?? '请勾选需要删除的文件')
    if (view.stage === photosOf.selection && !(await mayChangeSelection())) return
    const reach = await confirmDeletion(chosen)
    if (!reach || (reach.isDeleteSelect === 1 && !(await mayChangeSelection()))) return
    await conclude(async () => {
      const results = browsed.isSelection
        ? [await api.sendSelectionDeletion(row, chosen, view.stage)]
        : await api.sendDeletion(row, chosen, { stage: view.stage, kind }, reach)
      if (results.every(({ ok }) => ok)) browsed.leaveOut(chosen)
      return results
    })
  })

  async function remark(photo: Photo) {
    const isSaved = await askForRemark({
      title: photo.name,
      label: '员工备注',
      text: photo.remark ?? '',
      read: async () => mapData(await browsed.find(photo), (now) => now && (now.remark ?? '')),
      save: (text: string) => savePhotoRemark(photo, text),
    })
    if (!isSaved) return
    // a review goes on with the next photo
    if (browser.reviews && browsed.viewed !== undefined) browsed.viewed = (browsed.viewed + 1) % browsed.photos.length
    await browsed.refresh()
  }

  /** Films aren't repaired. */
  const marksPictures = () => browsed.marked.some(({ kind }) => kind === 'img')

  /** The customer may have accepted the work since. */
  const acceptedBefore = () => (lookStates.is(row[look()], 'done') && !reopened.has(look()) ? '看版已完成。' : '')

  function submitRepairs() {
    const { marked } = browsed
    return runAction({
      check: () => (marksPictures() ? undefined : browser.reviews?.nothingToRepair),
      ask: `${acceptedBefore()}此操作将会把选中的照片提交补修, 是否继续?`,
      declinedText: '已取消保存',
      send: () => repair(api.askForRepairs(row, marked, view.stage)),
      okText: true,
      after: () => {
        browsed.remarksOnly = false
        return reload()
      },
    })
  }

  const reportRepairs = () =>
    runAction({
      check: () => (marksPictures() ? undefined : '请选择已补修完成的照片'),
      ask: acceptedBefore() && `${acceptedBefore()}是否继续?`,
      send: () => repair(api.reportRepairs(row, browsed.marked, view.stage)),
      okText: true,
      after: reload,
    })

  async function exportMarked() {
    const { marked, remarksOnly, isAllMarked } = browsed
    const isPartOfSelection = view.stage === photosOf.selection && view.part !== selectionParts.all
    const outcome = await exportPhotos({
      row,
      stage: view.stage,
      photos: marked.filter(({ kind }) => kind === 'img'),
      videos: marked.filter(({ kind }) => kind === 'video'),
      // the server knows nothing of the filters
      isAll: isAllMarked && !isPartOfSelection && !remarksOnly && view.repairCount === everyRepairCount,
    })
    if (outcome) browsed.remarksOnly = false
    if (outcome === 'left') on.done()
  }

  const namesakes = useNamesakes(() => view.stage, reload)
  const settleNamesakes = () => namesakes.settle(row)

  async function sync() {
    if (await whileBusy(() => syncToOwnStore(row, view.stage))) on.done()
  }

  return { isSending, settleNamesakes, count, remove, remark, submitRepairs, reportRepairs, exportMarked, sync }
}
