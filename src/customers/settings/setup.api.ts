import { callApi, post, crmApi } from '@/core/request'
import type { CrmSetup } from '../crmSetup'
import type { SentClass } from './intentions/intentionClasses'

/** Keys that aren't named keep their values. */
export const saveSetup = (changes: CrmSetup & { crmIntentionList?: SentClass[] }, okText: string) =>
  callApi(crmApi, post('/setup/save', changes), { okText })
