import { useRouter } from 'vue-router'
import { signedInUser } from '@/common/session'
import { useAnswer } from '@/core/blocks'
import { tell } from '@/core/feedback'
import { whileBusy } from '@/core/presses'
import { isDenied } from '@/core/session'
import { links } from '../links'
import type { OrderRow } from '../order-lists'
import { loadRoundActivity, type RoundActivityKind } from './roundActivity.api'
import RoundActivityDialog from './RoundActivityDialog.vue'

type Row = Pick<OrderRow, 'orderId' | 'growNum' | 'customerName' | 'customerMobile'>

const editors = { preview: links.previewEditor, album: links.albumEditor }
const notInCloud = {
  preview: { withServer: '暂无上传图片', without: '请先将照片上传至云端' },
  album: { withServer: '请先将照片上传至云端', without: '暂无上传图片' },
}

/** Whoever has it makes activities and changes them. */
export const mayEditActivities = () => !isDenied('activityList_edit')

/** The way from a list's row to its activity, which is shown first, or to a new one. A list has the button where `isOffered`. */
export function useRoundActivity(kind: RoundActivityKind) {
  const router = useRouter()
  const show = useAnswer(RoundActivityDialog)

  async function open(row: Row) {
    const found = await whileBusy(() => loadRoundActivity(kind, row))
    if (!found.ok) return
    if (Number(found.data?.ossStatus) !== 1) {
      const text = notInCloud[kind][signedInUser().imgServer ? 'withServer' : 'without']
      return tell(text, { title: '警告', type: 'warning' })
    }
    const { orderId, growNum: shootingTimes, customerMobile: phone, customerName: name } = row
    const path = editors[kind]
    const activityId = Number(found.data!.activityStatus) && found.data!.activityId
    if (!activityId)
      return router.push({ path, query: { orderId, shootingTimes, phone, ...(kind === 'preview' && { name }) } })
    if (await show({ kind, activityId })) await router.push({ path, query: { activityId, orderId } })
  }

  return { isOffered: mayEditActivities(), open }
}
