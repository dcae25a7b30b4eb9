import { marketing } from '@/common/apis'
import type { RoundKey } from '../rounds'

const paths = { preview: 'pre', album: 'album' }

/** The marketing activities that are made of one round's photos: 先睹为快 and 一册两本. */
export type RoundActivityKind = keyof typeof paths

interface RoundActivity {
  /** 1: the photos are in cloud storage. */
  ossStatus: number
  /** 0: the round has no such activity yet. */
  activityStatus: number
  activityId: number | null
}

export const loadRoundActivity = (kind: RoundActivityKind, { orderId, growNum }: RoundKey) =>
  marketing.get<RoundActivity | null>(
    `/renren-fast/sorvaneOrder/${paths[kind]}/activities`,
    {
      id: orderId,
      shootingTimes: growNum,
    },
    { fields: { activityStatus: 'number' } },
  )

const records = {
  preview: '/renren-fast/pre/activity/preActivityInfo/',
  album: '/renren-fast/album/activity/albumActivityInfo/',
}

/** The activity itself, as its editor and the customers' pages have it. */
export const loadRoundRecord = (kind: RoundActivityKind, activityId: number) =>
  marketing.get<object | null>(records[kind] + activityId)
