import { crmApi } from '@/common/apis'
import type { SentClass } from './intentionClasses'

/** The service takes them among the store's settings. */
export const saveIntentionClasses = (crmIntentionList: SentClass[]) =>
  crmApi.post('/setup/save', { crmIntentionList }, { okText: '保存设置成功' })
