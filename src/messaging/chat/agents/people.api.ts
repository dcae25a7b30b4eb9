import { openPlatform } from '@/common/apis'
import { sessionToken } from '@/core/session'

export interface Person {
  name: string
  head_url: string | null
  store_name: string | null
}

/** The service takes a form here, not JSON. */
const asForm = openPlatform.with({
  headers: () => ({
    erpToken: sessionToken.get() ?? '',
    'Content-Type': 'application/x-www-form-urlencoded;charset=UTF-8',
  }),
})

/** Who writes, by the account at the chat service. */
export const loadPerson = (userId: string, signal: AbortSignal) =>
  asForm.anyCode.post<Person>('/sorvane/storeClerk/userInfo', String(new URLSearchParams({ userId })), {
    signal,
    quiet: true,
  })
