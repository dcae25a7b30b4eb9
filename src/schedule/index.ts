import { useAnswer } from '@/core/blocks'

// The dialogs save by themselves and stay open; whoever opened one loads anew when it has closed.

export const useStoreSchedule = () => useAnswer(() => import('./store-schedule/StoreScheduleDialog.vue'))
export const useDaySchedule = () => useAnswer(() => import('./day-schedule/DayScheduleDialog.vue'))
