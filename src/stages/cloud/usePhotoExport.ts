import { useRouter } from 'vue-router'
import { lastExportFolder } from '@/common/image-server'
import { links } from '@/common/links'
import type { RoundKey } from '@/common/rounds'
import { runAction } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { logExport, type LoggedRow } from '../stageLog'
import { stages, type PhotoStage, type StageRow } from '../stages'
import { sendBatchExport, sendExport } from './cloud.api'

interface ChosenPhotos {
  row: LoggedRow & Pick<StageRow, 'orderNum' | 'customerMobile'>
  /** The photos' own stage, which needn't be the list's. */
  stage: PhotoStage
  photos: readonly { id: number; imgUrl?: string | null }[]
  videos?: readonly { id: number }[]
  /** All that is shown was chosen. */
  isAll?: boolean
}

/** Has photos packed for the download manager, and offers the way there once the server has taken the order. */
export function usePhotoExport() {
  const router = useRouter()

  async function offerDownloads(question: string) {
    if (!(await ask(question))) {
      toast.info('已取消')
      return 'stayed'
    }
    void router.push(links.exportRecords)
    return 'left'
  }

  /** Undefined when nothing is exported. Where the user has left, whatever showed the photos is to close. */
  async function exportPhotos({ row, stage, photos, videos = [], isAll }: ChosenPhotos) {
    const { orderId, growNum, orderNum, customerId, customerName } = row
    const isDesign = stage === stages.design.photoStage
    const isSelection = stage === stages.choosePhotosList.photoStage
    const wantsAll = Number(isAll ?? false)
    const nothingChosen = isDesign ? '请选择要导出的图片' : '请选择要导出的图片和视频'
    const isTaken = await runAction({
      check: () => (photos.length || videos.length ? undefined : nothingChosen),
      send: () =>
        sendExport({
          orderId,
          growNum,
          orderNum,
          customerId,
          customerName,
          mobile: row.customerMobile,
          status: stage,
          isAll: isSelection ? wantsAll : String(wantsAll),
          imgIds: photos.map(({ id }) => id),
          imgUrls: photos.flatMap(({ imgUrl }) => imgUrl || []),
          videoIds: videos.map(({ id }) => id),
          exportFolder: lastExportFolder(),
        }),
    })
    if (!isTaken) return undefined
    void logExport(row, stage)
    return offerDownloads('图片文件正在导出, 是否到导出记录页面进行下载?')
  }

  async function exportRounds(rounds: RoundKey[], stage: PhotoStage) {
    const isTaken = await runAction({
      check: () => (rounds.length ? undefined : '请选择订单'),
      send: () => sendBatchExport(rounds, stage),
    })
    if (!isTaken) return
    await offerDownloads(`合计${rounds.length}条订单，正在进行批量导出，会依次进入导出队列，是否到导出页面进行下载？`)
  }

  return { exportPhotos, exportRounds }
}
