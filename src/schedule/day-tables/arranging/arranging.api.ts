import { erpApi } from '@/common/apis'
import type { ClashReply, RoundKey } from '@/common/rounds'

type Id = number | ''

/** A spot's booking with one person in each post. */
export type SentSpot = RoundKey &
  Record<'id' | 'dayId' | 'studioId' | 'photographerId' | 'dresserId' | 'guidanceId', Id> & {
    photoStoreId?: number
    photographerDate: string
    photographerEndDate: string
    studioName: string
  }

export const checkSpot = (spot: SentSpot) => erpApi.post<ClashReply>('/arrange/checkPhotoClerkTime', spot)
export const saveSpot = (spot: SentSpot) => erpApi.post('/arrange/updatePhotoArrange', spot)

export type LaterTask = 'beginner' | 'select' | 'refiner' | 'designer'
export type SentLaterWork = RoundKey & { id: number } & Record<`${LaterTask}Id`, Id> &
  Record<`${LaterTask}Date` | 'selectEndDate', string>

/** Tells a clash by a refusal. */
export const checkLaterWork = (work: SentLaterWork) =>
  erpApi.post('/arrange/checkArrangeClerkTime', work, { quiet: true })
export const saveLaterWork = (work: SentLaterWork) => erpApi.post('/arrange/updateOrderArrange', work)

/** `photoArranges` is the one visit, not a list. */
export const saveHomeVisit = (
  work: SentLaterWork & { photoArranges: SentSpot & { storeId: number; teamId: number | null } },
) => erpApi.post('/arrange/updateAiyingArrange', work)
