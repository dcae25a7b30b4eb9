import { erpApi } from '@/common/apis'
import { roundKeyOf, type ClerkEntry, type RoundKey } from '@/common/rounds'
import { mapData } from '@/core/request'
import type { FilmCrew, StageCrew } from './stageRecord'

export interface Spot {
  scenicName: string
  photoId: number | ''
  /** Its times, joined by commas. */
  photographerTime: string | null
}

export const loadSpots = async (round: RoundKey) =>
  mapData(
    await erpApi.post<{ photoScenics: Spot[] | null } | null>(
      '/sorvane/erpOrder/getNewImportScenic',
      roundKeyOf(round),
    ),
    (reply) => reply?.photoScenics ?? [],
  )

export const loadArrangedStaff = (round: RoundKey) =>
  erpApi.post<Partial<Record<StageCrew, ClerkEntry[] | null>> | null>(
    '/arrange/getOrderArrangeClerk',
    roundKeyOf(round),
  )

export const loadFilm = (round: RoundKey) =>
  erpApi.post<Partial<Record<FilmCrew, ClerkEntry[] | null> & { mvStatus: number | string | null }> | null>(
    '/arrange/getMvInfo',
    roundKeyOf(round),
  )

/** How a store shares a kind of income among posts; `status` 1 is on. */
export interface ShareSetting {
  type: number
  status: number
  settingItems: { clerkType: number }[] | null
}

export const loadShareSettings = () => erpApi.post<ShareSetting[] | null>('/achievement/getAchievementSetting')
