import { useAnswer } from '@/core/blocks'

// The dialogs save by themselves and stay open; whoever opened one loads anew when it has closed.

export const useWeeklySlots = () => useAnswer(() => import('./weekly-slots/WeeklySlotsDialog.vue'))
export const useDateSlots = () => useAnswer(() => import('./date-slots/DateSlotsDialog.vue'))
