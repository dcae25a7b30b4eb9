import { openPlatform } from '@/common/apis'

/** What courses and their schedules are about. */
export const loadLabels = () =>
  openPlatform.anyCode.get<{ id: number; value: string }[]>('/studio/super/dict/getData?dictType=1&code=ABOUT_LABEL')
