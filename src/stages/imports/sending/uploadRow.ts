import { queuedUploads, runningUploads, uploadProgress, type UploadProgress } from '@/common/imports/imports'
import type { ImportBatch } from '../batch/importBatch'

export const stageNames = { takePhotos: '拍照', retouching: '初修', exquisiteRepair: '精修', design: '设计' }

export function processNameOf({ stage, media }: ImportBatch) {
  const hasFilms = stage === 'takePhotos' || stage === 'retouching'
  return hasFilms ? `${stageNames[stage]}-${media === 'videos' ? '视频' : '照片'}` : stageNames[stage]
}

export const rowIdOf = ({ startedAt }: ImportBatch) => String(startedAt)

/** A batch as the main frame's panel shows it. */
export function uploadRowOf(batch: ImportBatch) {
  const { stage: process, count: realNumber } = batch
  const { customerName, customerMobile, orderNum } = batch.row
  const id = rowIdOf(batch)
  const about = { process, processName: processNameOf(batch), customerName, orderNum, realNumber }
  const rows = uploadProgress(process)
  const queue = queuedUploads(process)

  function show(change: Partial<UploadProgress>) {
    const all = rows.get() ?? []
    const first = { ...about, id, customerMobile, uploadSuccessNum: 0, percent: 0, validPercent: 0 }
    const row = { ...first, ...all.find((one) => one.id === id), ...change }
    rows.set([row, ...all.filter((one) => one.id !== id)].sort((one, other) => other.id.localeCompare(one.id)))
  }

  return {
    show,
    showSent: (share: number) =>
      show({ percent: Math.floor(share * 100), uploadSuccessNum: Math.floor(share * realNumber + 1e-9) }),
    showCounted: (share: number) => show({ validPercent: Math.floor(share * 100) }),
    /** The window stays open until `release`. */
    hold(stop: () => Promise<void>) {
      runningUploads.set(id, stop)
      const entry = { ...about, timestamp: id, complete: false, importDataBatch: batch.header }
      queue.set([...(queue.get() ?? []), entry])
    },
    release() {
      if (runningUploads.delete(id)) queue.set((queue.get() ?? []).filter(({ timestamp }) => timestamp !== id))
    },
  }
}
