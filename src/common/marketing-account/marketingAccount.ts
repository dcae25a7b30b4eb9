import { contentPlatform, storeApi } from '@/common/apis'
import { marketingToken, type MarketLoginInfo } from '@/common/session'
import { setCookie } from '@/core/cookies'
import { post, type CallResult } from '@/core/request'
import { localText, localValue } from '@/core/storage'

/** The marketing token again, under the name that the marketing pages read. */
export const marketingPagesToken = localText('lb')
export const isOfficeAccount = localValue<unknown>('isOffice')
/** "1" once an account that manages marketing was signed in. */
export const managesMarketing = localText('manage')
/** Puts an account of the marketing service in place for its pages and requests. */
export function keepMarketingAccount({ token, isOffice, userInfo }: Omit<MarketLoginInfo, 'code'>) {
  marketingToken.set(token)
  marketingPagesToken.set(token)
  setCookie('token', token)
  isOfficeAccount.set(isOffice)
  if (userInfo?.isManage === '0') managesMarketing.set('1')
}

export interface MarketingAccount {
  username: string
  password: string
}

/** Either of two services does it, by the installation. */
export function bindMarketingAccount(data: MarketingAccount): Promise<CallResult<MarketLoginInfo | null>> {
  const request = post('/sorvane/bindMarket', data)
  const okText = '绑定成功'
  return contentPlatform.send(request, {
    fields: { code: 'number' },
    okText,
    otherWay: () => storeApi.send(request, { okText }),
  })
}
