import { callApi, get, reviewPlatform } from '@/core/request'

/** What courses and their schedules are about. */
export const loadLabels = () =>
  callApi<{ id: number; value: string }[]>(
    reviewPlatform,
    get('/studio/super/dict/getData?dictType=1&code=ABOUT_LABEL'),
    { anyCode: true },
  )
