import { openPlatform } from '@/common/apis'

/** What courses and their schedules are about. */
export const loadLabels = () =>
  openPlatform.get<{ id: number; value: string }[]>(
    '/studio/super/dict/getData?dictType=1&code=ABOUT_LABEL',
    undefined,
    { anyCode: true },
  )
