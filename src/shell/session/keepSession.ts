import { removeCookie, setCookie } from '@/core/cookies'
import type { MarketLoginInfo, UserInfo } from '@/core/session'
import { localStore, sessionStore } from '@/core/storage'

type Write = (user: UserInfo) => void

const tokenCookie: Write = ({ erpToken }) => {
  if (erpToken) setCookie('erpToken', erpToken, 7)
}
const device: Write = ({ deviceNumber = null }) => localStore.set('deviceNumber', deviceNumber)
const trainingToken: Write = ({ universityToken }) => {
  if (universityToken) localStore.set('universityToken', universityToken)
}
const visitorCookie: Write = ({ touristsToken }) => {
  if (touristsToken) setCookie('touristsToken', touristsToken)
  else removeCookie('touristsToken')
}
const noVisitorCookie: Write = () => removeCookie('touristsToken')
const noOrder: Write = () => sessionStore.remove('selectOrderNum')
const noStoreSettings: Write = () => localStore.remove('settingInfo')

/** Puts an account of the marketing service in place for its pages and requests. */
export function keepMarketingAccount({ token, isOffice, userInfo }: Omit<MarketLoginInfo, 'code'>) {
  localStore.set('marketToken', token)
  localStore.set('lb', token)
  setCookie('token', token)
  localStore.set('isOffice', isOffice)
  if (userInfo?.isManage === '0') localStore.set('manage', '1')
}

const noAccount = 500
const marketing =
  (clearCookie: () => void): Write =>
  ({ marketLoginInfo }) => {
    if (marketLoginInfo && Number(marketLoginInfo.code) !== noAccount) return keepMarketingAccount(marketLoginInfo)
    localStore.remove('marketToken', 'lb', 'isOffice')
    clearCookie()
  }
const emptyCookie = () => setCookie('token', '')
const dropCookie = () => removeCookie('token')
const marketingIfSent: Write = (user) => {
  if (user.marketLoginInfo) marketing(emptyCookie)(user)
}

/** The roads into a store, each with what it writes beside the user record. */
const roads = {
  password: [tokenCookie, device, trainingToken, marketing(emptyCookie)],
  textMessage: [visitorCookie, tokenCookie, device, trainingToken, marketing(emptyCookie)],
  qrCode: [tokenCookie, trainingToken, marketing(dropCookie)],
  storeChoice: [noOrder],
  storeSwitch: [noOrder, noStoreSettings, tokenCookie, trainingToken, marketingIfSent],
  newEnterprise: [noVisitorCookie, tokenCookie, trainingToken, marketingIfSent],
} satisfies Record<string, Write[]>

/** Puts the session that the server opened in place. The user record replaces the last one whole. */
export function keepSession(user: UserInfo, road: keyof typeof roads) {
  localStore.remove('codeZ')
  localStore.set('userinfo', user)
  if (user.erpToken) localStore.set('erpToken', user.erpToken)
  for (const write of roads[road]) write(user)
}
