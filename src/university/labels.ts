import { callApi, get, openPlatform } from '@/core/request'

/** What courses and their schedules are about. */
export const loadLabels = () =>
  callApi<{ id: number; value: string }[]>(
    openPlatform,
    get('/studio/super/dict/getData?dictType=1&code=ABOUT_LABEL'),
    { anyCode: true },
  )
